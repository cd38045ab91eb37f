#pragma once  // To know the levels, ranks and skills of shields: ShieldLevelCfgLoader and beside it
#include "core/config/loader_of.h"

struct ShieldLevelCfg {
  FIELD(int, Level);
  FIELD(std::string, Shield);
  FIELD(float, DefRate);      // how much it holds off: 0.25 is 25 %
  FIELD(std::string, Exp);    // a formula with "ShieldLevel": what the next level takes
  FIELD(int, RecoverTmie);
  FIELD(float, RecoverRate);
  int NeedAt(int level) const;
};
class ShieldLevelCfgLoader : public LoaderOf<ShieldLevelCfg, "shield_level_cfg", &ShieldLevelCfg::Level> {
 public:
  Row<ShieldLevelCfg> GetCfg(int level) const;  // the first row that reaches so far; none above the last
};

struct ShieldRankCfg {
  FIELD(int, TotalRank);
  FIELD(int, Rank);            // its shape
  FIELD(int, RankLevel);       // and its stars
  FIELD(int, Exp);             // what the next rank takes
  FIELD(float, ShiledAdd);
  SOURCE_NAMES(std::string, Prop, "bonus,");
  NAMES(int, Show, "figure");  // its model
  FIELD(std::vector<int64_t>, props);
  void Init();
};
class ShieldRankCfgLoader : public LoaderOf<ShieldRankCfg, "shield_rank_cfg", &ShieldRankCfg::TotalRank> {
 public:
  Row<ShieldRankCfg> GetCfg(int rank) const { return GetConfig(rank); }
  Row<ShieldRankCfg> GetNextCfg(int rank) const { return GetConfig(rank + 1); }
};

// A skill by its place: a row before anything is learned, then one for each level.
struct ShieldSkillCfg {
  FIELD(int, ID);
  NAMES(int, SkillID, "skill");
  FIELD(std::string, Name);
  FIELD(int, NeedRank);
  SOURCE_NAMES(std::string, ActiveID, "thing,count");
  NAMES(int, NextSkillID, "skill");
  FIELD(int, ActiveItemID);  // what the next level takes
  FIELD(int, ActiveItemNum);
  void Init();
};
class ShieldSkillCfgLoader : public GroupsOf<ShieldSkillCfg, "shield_skill_cfg"> {
 public:
  Row<std::deque<ShieldSkillCfg>> GetSkillListByPos(int place) const { return GetConfig(place); }
  // The rank that the next level of a skill needs: the first one has it in its own row.
  static int RankFor(const std::deque<ShieldSkillCfg>& levels, int level) {
    return levels[size_t(level > 0 ? level : 1)].NeedRank;
  }
};
