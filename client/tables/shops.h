#pragma once  // To sell things: rows of "store_cfg", StoreCfgLoader; the player sends BuyFromStore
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

// What the shops sell.
struct StoreCfg {
  FIELD(int, ID);
  FIELD(int, ShopType);
  FIELD(int, ItemID);
  FIELD(int, Number);       // pieces for one price
  FIELD(int, SellValue);    // the price
  FIELD(int, DayLimit);
  FIELD(int, MoreSellValue);
  FIELD(int, VIPType);
  FIELD(int, CapitalType);  // its currency; left out: the shop's
  FIELD(int, WeekLimit);
  FIELD(int, Discount);
  FIELD(int, VIPLevel);     // who may buy it
  FIELD(int, Bind);
  FIELD(int, MaxNum);       // at once; left out: 99
  FIELD(int, HotSell);
  FIELD(int, SortID);
  FIELD(std::string, ShopSubType);
};
class StoreCfgLoader : public LoaderOf<StoreCfg, "store_cfg"> {
 public:
  Row<StoreCfg> GetValue(int offer) const;
  Row<StoreCfg> GetValueWithItemID(int item) const;  // the first that sells it
  Row<StoreCfg> GetValueWithItemIDAndShopType(int item, int shop) const;
  std::vector<Row<StoreCfg>> GetStoreCfgs(int shop) const;  // in the order of their SortID

 private:
  void ReadRow(StoreCfg& row) override;
};

struct BuyItemCfg {  // what a screen offers when the bag has none of it
  FIELD(int, ID);
  FIELD(int, ItemID);  // in "store_cfg"
  FIELD(int, BuyNum);
};
using BuyItemCfgLoader =
    LoaderOf<BuyItemCfg, "buy_item_cfg", &BuyItemCfg::ID, TableFormat::MessagePack, Repeated::EndsTable>;
