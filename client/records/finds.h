#pragma once  // What a player can dig up, and what he has found
#include "records/rows.h"

// Digging for finds: three hunts, each with a board of its own.
enum class Hunt { Items = 1, Runes, Skills };

// Where the server writes a player's part of it.
struct HuntNames {
  const char* board;     // a record: the rows of the pool that he may win
  const char* luck;      // properties: how far away a rare one is at most,
  const char* lastFree;  // and when he has drawn for nothing last; none: this hunt always costs something
};
inline HuntNames NamesOf(Hunt hunt) {
  switch (hunt) {
    case Hunt::Items: return {"ItemTreasureRec", "ItemLuckyValue", nullptr};
    case Hunt::Runes: return {"RuneTreasureRec", "RuneLuckyValue", "RuneLastFreeTime"};
    default: return {"SkillTreasureRec", "SkillLuckyValue", "SkillLastFreeTime"};
  }
}
std::vector<int> BoardOf(auto&& player, Hunt hunt) {
  auto rows = RecordIn(player, NamesOf(hunt).board);
  std::vector<int> board;
  for (int row = 0; row < rows.Count(); ++row) board.push_back(rows.Get(row, 0).GetInt());
  return board;
}

// How often a row of the board comes up, by its Type: common, better, rare. With full luck only rare ones do.
constexpr int FindWeights[] = {0, 30, 8, 1};
constexpr int RareFind = 3, FullLuck = 100;
inline int WeightOfFind(int type) { return FindWeights[std::clamp(type, 1, RareFind)]; }

struct Finds : RecordOf<Finds> {  // the latest of everybody
  int32_t hunt = 0;
  double time = 0;
  std::string player;
  int32_t thing = 0, count = 0;
  RECORD("TreasureRec", hunt, time, player, thing, count);
};
