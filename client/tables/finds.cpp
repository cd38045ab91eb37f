/*
 * Sorts the rows of five tables into prize pools, prices and products, and answers lookups on
 * them. OnLoad names a reader for each table: the three prize tables share ReadItem, which picks
 * the pool by its template argument. Pool and Cost fall back to an empty record, so callers always
 * get a valid reference.
 */
#include "tables/finds.h"

#include "core/texts/numbers.h"

REGISTER(TreasureCfgLoader);

// The first match wins if an ID occurs twice; the result points into `items`.
Row<TreasureItemInfo> TreasurePool::Find(int id) const {
  for (const TreasureItemInfo& item : items)
    if (item.ID == id) return &item;
  return nullptr;
}

void TreasureCfgLoader::OnLoad() {
  ReadConfig<TreasureItemInfo>("item_treasure_cfg", {this, &TreasureCfgLoader::ReadItem<Hunt::Items>});
  ReadConfig<TreasureItemInfo>("rune_treasure_cfg", {this, &TreasureCfgLoader::ReadItem<Hunt::Runes>});
  ReadConfig<TreasureItemInfo>("rune_skill_book_cfg", {this, &TreasureCfgLoader::ReadItem<Hunt::Skills>});
  ReadConfig<TreasureShopItemInfo>("shop_treasure_cfg", {this, &TreasureCfgLoader::ReadGoods});
  ReadConfig<ConsumeItemInfo>("treasure_main_cfg", {this, &TreasureCfgLoader::ReadCost});
}

template <Hunt hunt>
void TreasureCfgLoader::ReadItem(TreasureItemInfo& row) {
  TreasurePool& pool = pools_[int(hunt)];
  pool.coins = row.TreasureCoin;
  pool.items.push_back(std::move(row));
}
void TreasureCfgLoader::ReadGoods(TreasureShopItemInfo& row) {
  // "1_0_20000051_2;0_0_20000052_1" becomes two products: two of item 20000051 for profession 1,
  // one of 20000052 for everybody. Both copy the row's ID, price and tab.
  for (std::string_view entry : Split(row.ItemID, ';')) {
    const auto values = Split(entry, '_');
    if (values.size() < 4) continue;
    TreasureShopItemInfo& one = goods_.emplace_back(row);
    one.ProfID = ParseInt(values[0]);
    one.Item_id = ParseInt(values[2]);
    one.ItemCount = ParseInt(values[3]);
  }
}

template <class T>
static const T& OrNone(const Row<T>& row) {
  // Static, because callers keep a reference to it after the return.
  static const T none;
  return row ? *row : none;
}
const TreasurePool& TreasureCfgLoader::Pool(Hunt hunt) const { return OrNone(pools_.Find(int(hunt))); }
const ConsumeItemInfo& TreasureCfgLoader::Cost(Hunt hunt) const { return OrNone(costs_.Find(int(hunt))); }
int TreasureCfgLoader::IntervalTime(Hunt hunt) const {
  const std::string& time = Cost(hunt).FreeTime;
  if (hunt == Hunt::Items || time.empty()) return 0;
  int seconds = 0;
  // "1:30:00" gives 1, then 90, then 5400 seconds.
  for (std::string_view part : Split(time, ':')) seconds = seconds * 60 + ParseInt(part);
  return seconds;
}
const std::deque<TreasureShopItemInfo>& TreasureCfgLoader::GetShopItems() const {
  static const std::deque<TreasureShopItemInfo> none;
  return TableGate::IsOpen() ? goods_ : none;
}
