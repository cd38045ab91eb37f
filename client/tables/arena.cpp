/*
 * Finds arena rewards by scanning rows that must ascend. A place takes the first row that reaches
 * it. A score picks a group of rows, and the player's level picks the prize within it.
 */
#include "tables/arena.h"

#include "base/text.h"

REGISTER(ArenaRankAwardCfgLoader);
REGISTER(ArenaScorePrizeLoader);

void ArenaRankAwardCfg::Init() {
  AwardItems.clear();
  for (std::string_view entry : SplitList(ItemAward, ';'))
    if (const auto parts = Split(entry, ','); parts.size() == 2)
      AwardItems.push_back({ParseInt(parts[0]), std::string(parts[1])});
}
Row<ArenaRankAwardCfg> ArenaRankAwardCfgLoader::GetConfig(int rank) const {
  // With rows 1, 3 and 10, place 2 gets row 3 and place 11 gets none.
  for (auto& [last, band] : GetData())
    if (last >= rank) return &band;
  return nullptr;
}

int ArenaScorePrizeLoader::PrizeFor(const std::deque<ArenaScorePrizeCfg>& group, int level) {
  int prize = 0;
  for (const ArenaScorePrizeCfg& row : group) {
    if (row.Level > level) break;
    prize = row.PrizeID;
  }
  return prize;
}
int ArenaScorePrizeLoader::GetDropID(int score, int level) const {
  int prize = 0;
  for (auto& [needed, group] : GetData()) {
    if (needed > score) break;
    prize = needed < 1 ? 0 : PrizeFor(group, level);
  }
  return prize;
}
int ArenaScorePrizeLoader::GetNextDropID(int score, int level, int& targetScore) const {
  int prize = 0;
  targetScore = -1;
  for (auto& [needed, group] : GetData()) {
    targetScore = needed;
    prize = PrizeFor(group, level);
    // Tested after the assignments, so the first group above the score is kept, or the last group
    // if none is above.
    if (needed > score) break;
  }
  return targetScore < 1 ? 0 : prize;
}
