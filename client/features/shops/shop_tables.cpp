/*
 * Looks up a carried shop's offer by item, scanning rows in order.
 */
#include "features/shops/shop_tables.h"

REGISTER(BackShopCfgLoader);

Row<BackShopCfg> BackShopCfgLoader::GetStoreID(int item) const {
  for (auto& [id, row] : GetData()) if (row.ItemID == item) return &row;
  return nullptr;
}
