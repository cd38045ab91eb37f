#pragma once  // To know the rewards of a festival's parts, by world level: PartyChargeCfgLoader and the others
#include "core/config/loader_of.h"
#include "core/config/parse_util.h"

// A festival has four parts: a gift for recharging, a draw for gold, a ranking by gold spent, and quests that give
// points. "Level" is the range of world levels for which a row counts. "Item" has the sex (99: both), the item and
// its count: "99_20210001_5;1_20000051_1".

int WorldLevelOf(int average);  // from the average level of players; at least 1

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
  SOURCE_NAMES(std::string, Item, "profession_prize_count;");  // a single item
  FIELD(int, Cost);                                            // the price of a draw, in gold
  FIELD(int, LevelMin);
  FIELD(int, LevelMax);
  FIELD(ItemInfo, item_info);
  void Init();
};
class PartyDrawCfgLoader : public GroupsOf<PartyDrawCfg, "party_draw_cfg", &PartyDrawCfg::GroupID> {
 public:
  Row<std::deque<PartyDrawCfg>> GetCfgByLevel(int level) const;  // the first group whose first row counts at that level
  std::vector<ItemInfo> GetRewardBySexAndLevel(int sex, int level) const;
};

struct PartyQuestCfg {
  FIELD(int, TypeID);  // 1: a quest; 2: a reward for points
  NAMES(int, ActvityID, "any");  // the kind of quest, see FestivalTask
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
  FIELD(int, CostMin);  // the gold that must be spent for it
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
  // From the first group whose first row counts at that level.
  Row<PartyRankCfg> GetCfgByLevelAndRank(int level, int rank) const;
  // Returns the reward for `rank`, or the next lower one for which the player has spent enough.
  Row<PartyRankCfg> PrizeFor(int level, int rank, int64_t gold) const;
};
