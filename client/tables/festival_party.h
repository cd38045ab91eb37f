#pragma once  // To know what the parts of a festival give, by the world's level: PartyChargeCfgLoader and the others
#include "core/config/loader_of.h"
#include "core/config/parse_util.h"

// A festival has four parts: a gift for topping up, a draw for gold, a ranking by what was spent, and tasks with
// points.
// "Level" is from which level of the world to which a row counts, "Item" who gets what: "99_20210001_5;1_20000051_1".

int WorldLevelOf(int average);  // from 1 on

struct PartyChargeCfg {
  FIELD(int, ID);
  SOURCE_FIELD(std::string, Level);
  SOURCE_NAMES(std::string, Item, "profession_prize_count;");
  FIELD(int, LevelMin);
  FIELD(int, LevelMax);
  FIELD(std::vector<ItemInfo>, itemInfoList);
  void Init();
};
class PartyChargeCfgLoader : public LoaderOf<PartyChargeCfg, "party_charge_cfg"> {
 public:
  Row<PartyChargeCfg> GetCfgByLevel(int level) const;
  std::vector<ItemInfo> GetRewardBySexAndLevel(int sex, int level) const;
};

struct PartyDrawCfg {
  NAMES(int, GroupID, "any");
  FIELD(int, ID);
  SOURCE_FIELD(std::string, Level);
  FIELD(float, Percent);
  SOURCE_NAMES(std::string, Item, "profession_prize_count;");  // one thing
  FIELD(int, Cost);                                            // gold for a draw
  FIELD(int, LevelMin);
  FIELD(int, LevelMax);
  FIELD(ItemInfo, item_info);
  void Init();
};
class PartyDrawCfgLoader : public GroupsOf<PartyDrawCfg, "party_draw_cfg", &PartyDrawCfg::GroupID> {
 public:
  Row<std::deque<PartyDrawCfg>> GetCfgByLevel(int level) const;  // the first group whose first row counts there
  std::vector<ItemInfo> GetRewardBySexAndLevel(int sex, int level) const;
};

struct PartyQuestCfg {
  FIELD(int, TypeID);            // 1: a task, 2: what points give
  NAMES(int, ActvityID, "any");  // the kind of the task, see FestivalTask
  FIELD(int, PointOne);
  FIELD(int, CountMax);
  NAMES(std::string, Photo, "picture");
  NAMES(int, Link, "link");
  FIELD(int, NeedPoint);
  SOURCE_FIELD(std::string, Level);
  SOURCE_NAMES(std::string, Item, "profession_prize_count;");
  FIELD(int, LevelMin);
  FIELD(int, LevelMax);
  FIELD(std::vector<ItemInfo>, itemInfoList);
  void Init();
};
class PartyQuestCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override;
  const std::deque<PartyQuestCfg>& GetTaskList() const { return tasks_; }
  std::vector<Row<PartyQuestCfg>> GetRewardList(int level) const;

 private:
  std::deque<PartyQuestCfg> tasks_, rewards_;
};

struct PartyRankCfg {
  NAMES(int, GroupID, "any");
  FIELD(int, ID);
  FIELD(int, CostMin);  // gold that has to be spent for it
  SOURCE_FIELD(std::string, Rank);
  SOURCE_FIELD(std::string, Level);
  SOURCE_NAMES(std::string, Item, "profession_prize_count;");
  FIELD(int, RankMin);
  FIELD(int, RankMax);
  FIELD(int, LevelMin);
  FIELD(int, LevelMax);
  FIELD(std::vector<ItemInfo>, itemInfoList);
  void Init();
};
class PartyRankCfgLoader : public GroupsOf<PartyRankCfg, "party_rank_cfg", &PartyRankCfg::GroupID> {
 public:
  Row<PartyRankCfg> GetCfgByLevelAndRank(int level, int rank) const;  // of the first group whose first row counts there
  // The one of that place, or the next one for which he has spent enough.
  Row<PartyRankCfg> PrizeFor(int level, int rank, int64_t gold) const;
};
