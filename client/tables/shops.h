#pragma once  // To sell an item in a shop: a row of "store_cfg", StoreCfgLoader; the client sends BuyFromStore
#include "core/config/loader_of.h"

// The products of the shop that players can open everywhere.
struct BackShopCfg {
  FIELD(int, ID);
  FIELD(int, ItemID);
  FIELD(int, Number);                   // how many the player gets at once
  NAMES(int, SellValue, "price!");      // for each
  NAMES(int, CapitalType, "currency");
  int64_t Price() const { return int64_t(Number) * SellValue; }  // for all
};
class BackShopCfgLoader : public LoaderOf<BackShopCfg, "back_shop_cfg"> {
 public:
  Row<BackShopCfg> GetStoreID(int item) const;  // the first row that sells it
};

// The products of the shops.
struct StoreCfg {
  FIELD(int, ID);
  FIELD(int, ShopType);
  FIELD(int, ItemID);
  FIELD(int, Number);                   // how many the player gets for the price
  NAMES(int, SellValue, "price!");
  FIELD(int, DayLimit);
  FIELD(int, MoreSellValue);
  NAMES(int, VIPType, "vip_limit_cfg");
  NAMES(int, CapitalType, "currency");
  FIELD(int, WeekLimit);
  FIELD(int, Discount);
  FIELD(int, VIPLevel);                 // the VIP level needed
  FIELD(int, Bind);
  // The most that can be bought at once; for limited products, at most what is left.
  FIELD(int, MaxNum);
  FIELD(int, HotSell);
  NAMES(int, SortID, "any");
  NAMES(std::string, ShopSubType, "any");  // the button that shows it, in shops with several pages
};
class StoreCfgLoader : public LoaderOf<StoreCfg, "store_cfg"> {
 public:
  Row<StoreCfg> GetValue(int offer) const;
  Row<StoreCfg> GetValueWithItemID(int item) const;  // the first row that sells it
  Row<StoreCfg> GetValueWithItemIDAndShopType(int item, int shop) const;
  std::vector<Row<StoreCfg>> GetStoreCfgs(int shop) const;  // sorted by SortID
};

constexpr int SilverForGold = 250;  // the value of gold in silver, to compare prices; it is what a prayer gives

// Returns the gold, bound or not, that replacing an item costs: the item itself, or the parts of its recipe. Returns 0
// if no shop has them, or if one sells the item for silver.
int GoldToReplace(int thing);

struct BuyItemCfg {  // what a screen offers when the bag has none of an item
  FIELD(int, ID);
  NAMES(int, ItemID, "store_cfg");  // a row of "store_cfg"
  FIELD(int, BuyNum);
};
using BuyItemCfgLoader =
    LoaderOf<BuyItemCfg, "buy_item_cfg", &BuyItemCfg::ID, TableFormat::MessagePack, Repeated::EndsTable>;
