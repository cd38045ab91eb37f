#pragma once
#include "core/opening.h"

struct SeeShop {
  std::string tab;  // "store_1"
  int thing = 0;  // the item to select there
  OPENS("StoreSelectUIPanel", tab, thing);
};

struct BuyThing {
  enum Shop { Store = 1, Pedlar = 2, SeasonCoins = 3 } of = Store;
  Ref<Object> offer;  // the boxed row: a StoreCfg, a BackShopCfg, or a season_card_shop_rec
  OPENS("ItemBuyPanel", of, offer);
};

struct SeeRecharge {
  std::string page = "RechargeMainUIPanel";
  OPENS("RechargeSelectUIPanel", page);
};

struct SeeVipGift {
  int level = 0;
  OPENS("VipGiftPanel", level);
};

struct TellVipTrial {
  std::optional<std::string> state;
  OPENS("VIPExperienceUIPanel", state);
};
