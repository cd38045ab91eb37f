#pragma once  // To hunt for treasure: DrawFinds
// To know what players have found: Finds
#include "net/wire/said.h"
#include "records/rows.h"

// Treasure hunts. There are three, each with a board of its own.
enum class Hunt { Items = 1, Runes, Skills };

// The boards: the rows of the pool that the player can win.
struct ItemBoard : RecordOf<ItemBoard> {
  int32_t row = 0;
  RECORD("ItemTreasureRec", row);
};
struct RuneBoard : RecordOf<RuneBoard> {
  int32_t row = 0;
  RECORD("RuneTreasureRec", row);
};
struct SkillBoard : RecordOf<SkillBoard> {
  int32_t row = 0;
  RECORD("SkillTreasureRec", row);
};

// The names under which the server stores a player's hunt.
struct HuntNames {
  const char* board;     // the record with the board
  const char* luck;      // the property with the player's luck; at FullLuck the next find is rare
  const char* lastFree;  // the property with the time of the last free draw; none: the hunt is never free
};
constexpr HuntNames NamesOf(Hunt hunt) {
  switch (hunt) {
    case Hunt::Items: return {ItemBoard::Record, "ItemLuckyValue", nullptr};
    case Hunt::Runes: return {RuneBoard::Record, "RuneLuckyValue", "RuneLastFreeTime"};
    default: return {SkillBoard::Record, "SkillLuckyValue", "SkillLastFreeTime"};
  }
}
std::vector<int> BoardOf(auto&& player, Hunt hunt) {
  auto rows = RecordIn(player, NamesOf(hunt).board);
  std::vector<int> board;
  for (int row = 0; row < rows.Count(); ++row) board.push_back(rows.Get(row, 0).GetInt());
  return board;
}

// The weight of a row of the board, by its Type: common, better, rare. With full luck only rare rows can come up.
constexpr int FindWeights[] = {0, 30, 8, 1};
constexpr int RareFind = 3, FullLuck = 100;
inline int WeightOfFind(int type) { return FindWeights[std::clamp(type, 1, RareFind)]; }

struct Finds : RecordOf<Finds> {  // the latest finds of all players
  int32_t hunt = 0;
  double time = 0;
  std::string player;
  int32_t thing = 0, count = 0;
  RECORD("TreasureRec", hunt, time, player, thing, count);
};

// ---- messages: each hunt has IDs of its own, as in Send(DrawFinds<Hunt::Runes>{.times = 10})

struct HuntNumbers {
  CLIENT_CUSTOM_MESSAGE_ENUM draw, drawFree;
  SERVER_CUSTOM_MESSAGE_ENUM drawn;
};
constexpr HuntNumbers NumbersOf(Hunt hunt) {
  switch (hunt) {
    case Hunt::Items: return {CLIENT_CUSTOMMSG_ITEM_TREASURE_BUY, {}, SERVER_CUSTOMMSG_ITEM_TREASURE_GET_ITEM};
    case Hunt::Runes:
      return {CLIENT_CUSTOMMSG_RUNE_TREASURE_BUY, CLIENT_CUSTOMMSG_RUNE_TREASURE_FREE,
          SERVER_CUSTOMMSG_RUNE_TREASURE_GET_ITEM};
    default:
      return {CLIENT_CUSTOMMSG_SKILL_TREASURE_BUY, CLIENT_CUSTOMMSG_SKILL_TREASURE_FREE,
          SERVER_CUSTOMMSG_SKILL_TREASURE_GET_ITEM};
  }
}
template <Hunt hunt>
struct DrawFinds {
  int32_t times = 0;  // 1 or 10
  COMMAND(NumbersOf(hunt).draw, times);
};
template <Hunt hunt>
struct DrawFreeFind {
  int32_t times = 1;
  COMMAND(NumbersOf(hunt).drawFree, times);
};
template <Hunt hunt>
struct FindsDrawn {
  Listed<int32_t> prizes;  // rows of the pool
  MESSAGE(NumbersOf(hunt).drawn, prizes);
};

struct BuyForFindCoins {
  int32_t goods = 0;
  COMMAND(CLIENT_CUSTOMMSG_SHOP_TREASURE_BUY, goods);
};
struct BoughtForFindCoins {
  MESSAGE(SERVER_CUSTOMMSG_SHOP_TREASURE_GET_ITEM);
};
struct TakeFindsHome {
  COMMAND(CLIENT_CUSTOMMSG_STORE_TREASURE_TAKE_OUT);
};  // moves the finds into the bag
