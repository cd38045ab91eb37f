#pragma once  // To sell things: rows of "store_cfg", StoreCfgLoader; the player sends BuyFromStore
#include "core/config/loader_of.h"

// What the shop that one carries along sells.
struct BackShopCfg {
  FIELD(int, ID);
  FIELD(int, ItemID);
  FIELD(int, Number);                   // so many at once
  NAMES(int, SellValue, "price!");      // each
  NAMES(int, CapitalType, "currency");  // in which currency
  int64_t Price() const { return int64_t(Number) * SellValue; }  // of one purchase
};
class BackShopCfgLoader : public LoaderOf<BackShopCfg, "back_shop_cfg"> {
 public:
  Row<BackShopCfg> GetStoreID(int item) const;  // the first that sells it
};

// What the shops sell.
struct StoreCfg {
  FIELD(int, ID);
  FIELD(int, ShopType);
  FIELD(int, ItemID);
  FIELD(int, Number);                   // pieces for one price
  NAMES(int, SellValue, "price!");      // the price
  FIELD(int, DayLimit);
  FIELD(int, MoreSellValue);
  NAMES(int, VIPType, "vip_limit_cfg");
  NAMES(int, CapitalType, "currency");
  FIELD(int, WeekLimit);
  FIELD(int, Discount);
  FIELD(int, VIPLevel);                 // who may buy it
  FIELD(int, Bind);
  FIELD(int, MaxNum);                   // units at once; of what is limited, as many as are left
  FIELD(int, HotSell);
  NAMES(int, SortID, "any");
  NAMES(std::string, ShopSubType, "any");  // the button that shows it, in shops that have parts
};
class StoreCfgLoader : public LoaderOf<StoreCfg, "store_cfg"> {
 public:
  Row<StoreCfg> GetValue(int offer) const;
  Row<StoreCfg> GetValueWithItemID(int item) const;  // the first that sells it
  Row<StoreCfg> GetValueWithItemIDAndShopType(int item, int shop) const;
  std::vector<Row<StoreCfg>> GetStoreCfgs(int shop) const;  // in the order of their SortID
};

constexpr int SilverForGold = 250;  // to compare prices: what a prayer brings

// What it costs in gold, bound or not, to have such a thing again, whole or as the parts that it is made of; 0: no shop
// has them, or one sells it for silver.
int GoldToReplace(int thing);

struct BuyItemCfg {  // what a screen offers when the bag has none of it
  FIELD(int, ID);
  NAMES(int, ItemID, "store_cfg");  // in "store_cfg"
  FIELD(int, BuyNum);
};
using BuyItemCfgLoader =
    LoaderOf<BuyItemCfg, "buy_item_cfg", &BuyItemCfg::ID, TableFormat::MessagePack, Repeated::EndsTable>;
