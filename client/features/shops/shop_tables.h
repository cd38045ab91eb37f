#pragma once
#include "core/config/loader_of.h"

// What the shop that one carries along sells.
struct BackShopCfg {
  FIELD(int, ID);
  FIELD(int, ItemID);
  FIELD(int, Number);       // so many at once
  FIELD(int, SellValue);    // each
  FIELD(int, CapitalType);  // in which currency
};
class BackShopCfgLoader : public LoaderOf<BackShopCfg, "back_shop_cfg"> {
 public:
  Row<BackShopCfg> GetStoreID(int item) const;  // the first that sells it
};
