#pragma once  // To list things, coins and how many of each, as prices and prizes do: Things{{CapitalType::Gold, 20}, {20210001, 5}}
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

// A currency as the number of a thing, below 0: so it is kept in texts, and sent. As thing 0 is none, the currency 0,
// which other tables may have, has a number of its own.
constexpr int ThingOf(CapitalType currency) { return currency == CapitalType(0) ? INT_MIN : -int(currency); }
constexpr int CurrencyOf(int thing) { return thing == INT_MIN ? 0 : -thing; }

// A thing, by its config id, or a currency. The lists that tables and texts give become it by themselves.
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
  void Add(const ThingCount& more) {  // to what there is of it already
    auto known = std::ranges::find(*this, more.thing, &ThingCount::thing);
    if (known == end()) push_back(more);
    else known->count += more.count;
  }
  void Add(const Things& more) {
    for (const ThingCount& each : more) Add(each);
  }
  std::string Text() const;  // as tables write them
};

Things MoneyIn(std::string_view price);  // "3,5000": a currency, and how much of it
Things ForProfession(const std::vector<DropItem>& list, int profession);

namespace GameItemUtil {
Things AnalyseItemString(std::string_view items);  // "1001,2;1002,5": each once, in the order of the text
}
