#pragma once  // To list items and currencies, as in prices and rewards: Things{{CapitalType::Gold, 20}, {20210001, 5}}
#include <algorithm>
#include <climits>
#include <optional>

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

// A currency as the ID of an item, below 0. Texts and messages use it. Item 0 means none, so currency 0, which other
// tables may have, gets a number of its own.
constexpr int ThingOf(CapitalType currency) { return currency == CapitalType(0) ? INT_MIN : -int(currency); }
constexpr int CurrencyOf(int thing) { return thing == INT_MIN ? 0 : -thing; }

// An item or currency and its amount. The entries of lists in tables and texts convert to it.
struct ThingCount {
  int thing = 0;
  int64_t count = 1;
  ThingCount() = default;
  ThingCount(int thing, int64_t count) : thing(thing), count(count) {}
  ThingCount(CapitalType currency, int64_t count) : thing(ThingOf(currency)), count(count) {}
  ThingCount(const ItemInfo& entry) : thing(entry.configid), count(entry.number) {}
  ThingCount(const DropItem& entry) : thing(entry.ItemID), count(entry.Count) {}
  ThingCount(const CapitalInfo& entry) : ThingCount(CapitalType(entry.capital_type), entry.capital_value) {}
  ThingCount(const CompoundItem& entry) : thing(entry.id), count(entry.count) {}
  template <class Entry>
    requires requires(const Entry& entry) {
      entry.ItemID;
      entry.ItemCount;
    }
  ThingCount(const Entry& entry) : thing(entry.ItemID),
                                   count(entry.ItemCount) {}
  template <class Thing, class Count>
  ThingCount(const std::pair<Thing, Count>& entry) : ThingCount(entry.first, entry.second) {}
  bool operator==(const ThingCount&) const = default;
};
struct Things : std::vector<ThingCount> {
  using vector::vector;
  template <class Entry>
  Things(const std::vector<Entry>& list) : vector(list.begin(), list.end()) {}
  template <class Entry>
  Things(const std::optional<std::vector<Entry>>& list) {
    if (list) *this = *list;
  }
  Things(const ConsumeInfo& cost) : Things(cost.capitals) { insert(end(), cost.items.begin(), cost.items.end()); }
  void Add(const ThingCount& more) {  // adds to the amount that is there already
    auto known = std::ranges::find(*this, more.thing, &ThingCount::thing);
    if (known == end()) push_back(more);
    else known->count += more.count;
  }
  void Add(const Things& more) {
    for (const ThingCount& each : more) Add(each);
  }
  std::string Text() const;  // as tables write it
};

Things MoneyIn(std::string_view price);  // reads a currency and amount: "3,5000"
Things ForProfession(const std::vector<DropItem>& list, int profession);

namespace GameItemUtil {
Things AnalyseItemString(std::string_view items);  // "1001,2;1002,5"; adds up equal items, in the order of the text
}
