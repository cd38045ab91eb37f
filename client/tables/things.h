#pragma once  // To list things, coins and how many of each, as prices and prizes do: Things{{CapitalType::Gold, 20}, {20210001, 5}}
#include "tables/items.h"

// The currencies, by their numbers in "capital_cfg".
enum class CapitalType : int {
  Gold = 1,
  BoundGold = 2,
  Silver = 3,
  SoulSand = 4,
  SoulEssence = 5,
  SoulCore = 6,
  Reputation = 7,
  LadderCoin = 8,
  RuneDust = 9,
  LifeBreath = 10,
  DragonScale = 11,
  TreasureCoin = 12,
  BattleBreath = 13,
  GuildCoin = 14,
  HornShaving = 20,
  BellBronze = 21,
  GourdSeed = 22,
  MirrorGlass = 23,
  SeasonCoin = 25,
  ShieldLore = 17001,
};

// A currency as the number of a thing, below 0: so it is kept in texts, and sent.
constexpr int ThingOf(CapitalType currency) { return -int(currency); }

// A thing, by its config id, or a currency. The lists that tables and texts give become it by themselves.
struct ThingCount {
  int thing = 0;
  int64_t count = 1;
  ThingCount() = default;
  ThingCount(int thing, int64_t count) : thing(thing), count(count) {}
  ThingCount(CapitalType currency, int64_t count) : thing(ThingOf(currency)), count(count) {}
  ThingCount(const ItemInfo& entry) : thing(entry.configid), count(entry.number) {}
  ThingCount(const DropItem& entry) : thing(entry.ItemID), count(entry.Count) {}
  ThingCount(const CapitalInfo& entry) : thing(-entry.capital_type), count(entry.capital_value) {}
  template <class Thing, class Count>
  ThingCount(const std::pair<Thing, Count>& entry) : ThingCount(entry.first, entry.second) {}
  bool operator==(const ThingCount&) const = default;
};
struct Things : std::vector<ThingCount> {
  using vector::vector;
  template <class Entry> Things(const std::vector<Entry>& list) : vector(list.begin(), list.end()) {}
  Things(const ConsumeInfo& cost) : Things(cost.capitals) { insert(end(), cost.items.begin(), cost.items.end()); }
};
