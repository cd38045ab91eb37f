#pragma once  // To know the name of a thing or currency, its look, and how many the player has: GameItemUtil::GetItemName, FindLook, CountOf
#include "net/net_view.h"
#include "tables/items.h"

// What a thing is called, how it looks, and how many of it the player has. One number names a thing: the config id
// of an item, a piece of equipment, a rune, a soul or a skill; below 0 it is a currency, -1 the first of "capital_cfg".
//
//   SetText(ui.name, GameItemUtil::GetItemName(thing));
//   if (CountOf(thing) >= 3) ...
struct ItemLook {
  int thing = 0;
  std::string photo;           // none: no table has it
  int color = 0;               // how good it is
  int star = 0, rank = 0;
};
ItemLook FindLook(int thing);
ItemLook FindLook(const Ref<NetObject>& thing);  // of this very one

// Things and how many of each: prizes, costs. The lists that tables and texts give become it by themselves.
struct ThingCount {
  int thing = 0;
  int64_t count = 1;
  ThingCount(int thing, int64_t count) : thing(thing), count(count) {}
  ThingCount(const ItemInfo& entry) : thing(entry.configid), count(entry.number) {}
  ThingCount(const DropItem& entry) : thing(entry.ItemID), count(entry.Count) {}
  ThingCount(const CapitalInfo& entry) : thing(-entry.capital_type), count(entry.capital_value) {}
  ThingCount(const std::pair<int, int>& entry) : thing(entry.first), count(entry.second) {}
};
struct Things : std::vector<ThingCount> {
  using vector::vector;
  template <class Entry> Things(const std::vector<Entry>& list) : vector(list.begin(), list.end()) {}
  Things(const ConsumeInfo& cost) : Things(cost.capitals) { insert(end(), cost.items.begin(), cost.items.end()); }
};

int64_t CountOf(int thing);  // that the player has, in the container of its kind
int64_t CountOf(int thing, E_VIEW_ID_DEF container);

namespace GameItemUtil {
std::string GetItemName(int thing);      // in its colour, when it has one
std::string GetItemPhoto(int thing);     // the small one, where an item has two
int GetItemAmountByConfigID(int item);   // in the bag where its kind lies
int GetCapitalNum(int currency);         // from 1 on, as in the next
std::string GetCapitalPhoto(int currency);
}  // namespace GameItemUtil
