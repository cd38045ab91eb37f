#pragma once  // To know the rewards for a place in the arena: ArenaRankAwardCfgLoader
#include "core/config/loader_of.h"
#include "tables/formula_parser.h"
#include "tables/items.h"

struct AwardItem {
  FIELD(int, ItemID);               // below 0: a currency
  FIELD(std::string, ItemFormula);  // the count, a formula with "@day"
};
struct ArenaRankAwardCfg {
  FIELD(int, ID);                                      // the lowest place that gets it
  FIELD(std::vector<AwardItem>, AwardItems);
  SOURCE_NAMES(std::string, ItemAward, "prize,any;");  // "20210001,@day+4;-3,500"
  void Init();

  template <class List>
  List For(int day) const {  // the rewards and their counts on `day`, counted since the server opened
    List things;
    for (const AwardItem& item : AwardItems)
      things.emplace_back(item.ItemID, int(FormulaParserManager::CalcFormula({{"day", float(day)}}, item.ItemFormula)));
    return things;
  }
};
class ArenaRankAwardCfgLoader : public LoaderOf<ArenaRankAwardCfg, "arena_rank_award"> {
 public:
  Row<ArenaRankAwardCfg> GetConfig(int rank) const;  // none for places that get nothing
};

// Rewards for a score in a crowd battle, by the player's level.
struct ArenaScorePrizeCfg {
  FIELD(int, Score);
  FIELD(int, Level);
  NAMES(int, PrizeID, "common_eventdrop_cfg");
};
class ArenaScorePrizeLoader
    : public GroupsOf<ArenaScorePrizeCfg, "hundun_score_prize_cfg", &ArenaScorePrizeCfg::Score> {
 public:
  int GetDropID(int score, int level) const;  // 0 if `score` isn't enough for a reward
  int GetNextDropID(int score, int level, int& targetScore) const;  // also sets the score that it needs

 private:
  static int PrizeFor(const std::deque<ArenaScorePrizeCfg>& group, int level);
};
