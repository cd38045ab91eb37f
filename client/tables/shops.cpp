/*
 * Looks up products by item and shop, and works out the least gold that replaces an item.
 * GoldToReplace starts with the shop price from GoldToBuy and compares it with the recipes for the
 * item. GoldForAll adds up the parts of a recipe by calling GoldToReplace for each, one step
 * deeper. In these sums 0 means that there is no gold price, so it must never win as the lowest
 * one.
 */
#include "tables/shops.h"

#include "tables/recipes.h"
#include "tables/things.h"

REGISTER(BackShopCfgLoader);
REGISTER(StoreCfgLoader);
REGISTER(BuyItemCfgLoader);

Row<BackShopCfg> BackShopCfgLoader::GetStoreID(int item) const {
  for (auto& [id, row] : GetData())
    if (row.ItemID == item) return &row;
  return nullptr;
}

Row<StoreCfg> StoreCfgLoader::GetValue(int offer) const {
  auto row = GetConfig(offer);
  if (!row) LogError(Format("Failed to get skill main config value {0}", {offer}));
  return row;
}
Row<StoreCfg> StoreCfgLoader::GetValueWithItemID(int item) const {
  for (auto& [id, row] : GetData())
    if (row.ItemID == item) return &row;
  return nullptr;
}
Row<StoreCfg> StoreCfgLoader::GetValueWithItemIDAndShopType(int item, int shop) const {
  for (auto& [id, row] : GetData())
    if (row.ItemID == item && row.ShopType == shop) return &row;
  return nullptr;
}
std::vector<Row<StoreCfg>> StoreCfgLoader::GetStoreCfgs(int shop) const {
  std::vector<Row<StoreCfg>> rows;
  for (auto& [id, row] : GetData())
    if (row.ShopType == shop) rows.push_back(&row);
  // Stable, so products with the same SortID stay in the order of the table.
  std::ranges::stable_sort(rows, {}, [](auto& row) { return row->SortID; });
  return rows;
}

// An empty result differs from 0, which means no offer for gold: only after 0 are recipes still
// worth trying.
static std::optional<int> GoldToBuy(int thing) {  // none if the item is sold for silver
  int least = 0;
  const auto look = [&](auto& row) {  // returns false if the row sells the item for silver
    if (row.ItemID != thing || row.SellValue < 1) return true;
    const auto currency = CapitalType(int(row.CapitalType));
    if (currency == CapitalType::Gold || currency == CapitalType::BoundGold)
      least = least > 0 ? std::min(least, int(row.SellValue)) : int(row.SellValue);
    // Offers in other currencies neither set a price nor end the search.
    return currency != CapitalType::Silver;
  };
  for (auto& [id, row] : ConfigManager::Get<BackShopCfgLoader>()->GetData())
    if (!look(row)) return {};
  for (auto& [id, row] : ConfigManager::Get<StoreCfgLoader>()->GetData()) {
    const bool isRare = row.DayLimit > 0 || row.WeekLimit > 0 || row.VIPLevel > 0;  // can't be bought at any time
    // Limited products are passed over entirely, so even one sold for silver doesn't end the
    // search.
    if (!isRare && !look(row)) return {};
  }
  return least;
}
static int GoldToReplace(int thing, int steps);
static int GoldForAll(const std::vector<CompoundItem>& parts, int steps) {  // 0 if one of them isn't sold for gold
  int sum = 0;
  for (const CompoundItem& part : parts) {
    const int gold = GoldToReplace(part.id, steps);
    // One part without a gold price rules out the whole recipe, as the sum would be too low
    // without it.
    if (gold < 1) return 0;
    sum += gold * part.count;
  }
  return sum;
}
static int GoldToReplace(int thing, int steps) {
  const std::optional<int> inShops = GoldToBuy(thing);
  // The limit on steps also ends the recursion when recipes lead back to the same item.
  if (!inShops || steps < 1) return inShops.value_or(0);
  int least = *inShops;
  for (auto& [id, recipes] : ConfigManager::Get<CompsiteItemCfgLoader>()->GetData())
    for (const CompsiteItemCfg& recipe : recipes) {
      if (recipe.GetItem != thing || recipe.Rate < 100) continue;
      if (const int sum = GoldForAll(recipe.NeedItemList, steps - 1); sum > 0)
        least = least > 0 ? std::min(least, sum) : sum;
    }
  return least;
}
int GoldToReplace(int thing) {
  constexpr int steps = 6;  // the depth of recipes: a gem is made of smaller ones, which are made of even smaller ones
  return GoldToReplace(thing, steps);
}
