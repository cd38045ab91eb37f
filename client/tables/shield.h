#pragma once  // To know the levels, ranks and skills of shields: ShieldLevelCfgLoader and the others
#include "core/config/loader_of.h"

struct ShieldLevelCfg {
  FIELD(int, Level);
  FIELD(std::string, Shield);
  FIELD(float, DefRate);      // the share of damage that it blocks: 0.25 is 25 %
  FIELD(std::string, Exp);    // a formula with "ShieldLevel": the experience for the next level
  FIELD(int, RecoverTmie);
  FIELD(float, RecoverRate);
  int NeedAt(int level) const;
};
class ShieldLevelCfgLoader : public LoaderOf<ShieldLevelCfg, "shield_level_cfg", &ShieldLevelCfg::Level> {
 public:
  Row<ShieldLevelCfg> GetCfg(int level) const;  // the first row for that level or a higher one; none above the last
};

struct ShieldRankCfg {
  FIELD(int, TotalRank);
  FIELD(int, Rank);            // the shape
  FIELD(int, RankLevel);       // the stars
  FIELD(int, Exp);             // the experience for the next rank
  FIELD(float, ShiledAdd);
  SOURCE_NAMES(std::string, Prop, "bonus,");
  NAMES(int, Show, "figure");  // the model
  FIELD(std::vector<int64_t>, props);
  void Init();
};
class ShieldRankCfgLoader : public LoaderOf<ShieldRankCfg, "shield_rank_cfg", &ShieldRankCfg::TotalRank> {
 public:
  Row<ShieldRankCfg> GetCfg(int rank) const { return GetConfig(rank); }
  Row<ShieldRankCfg> GetNextCfg(int rank) const { return GetConfig(rank + 1); }
};

// A skill of the shield. Each place has a row for the unlearned skill, and then one for each level.
struct ShieldSkillCfg {
  FIELD(int, ID);
  NAMES(int, SkillID, "skill");
  FIELD(std::string, Name);
  FIELD(int, NeedRank);
  SOURCE_NAMES(std::string, ActiveID, "thing,count");
  NAMES(int, NextSkillID, "skill");
  FIELD(int, ActiveItemID);  // the item needed for the next level
  FIELD(int, ActiveItemNum);
  void Init();
};
class ShieldSkillCfgLoader : public GroupsOf<ShieldSkillCfg, "shield_skill_cfg"> {
 public:
  Row<std::deque<ShieldSkillCfg>> GetSkillListByPos(int place) const { return GetConfig(place); }
  // The shield's rank needed for the skill's next level. Level 1 has it in its own row.
  static int RankFor(const std::deque<ShieldSkillCfg>& levels, int level) {
    return levels[size_t(level > 0 ? level : 1)].NeedRank;
  }
};
