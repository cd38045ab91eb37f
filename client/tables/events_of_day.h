#pragma once  // To know the events of a daily activity: EventsOf
// To know the price and rewards of making up for missed ones: ResourceBack
#include "tables/daily_activities.h"
#include "tables/items.h"

// Returns the IDs of rules, or nothing if it isn't an event. The first one counts the entries.
std::vector<int> EventsOf(const ActiveMainCfg& activity);
std::vector<int> EventsOf(const ActiveTimeCfg& event);

// The rewards for activities that the player has missed. They cost silver, and the better ones gold.
struct ResourceBack {
  FIELD(int, ID);
  NAMES(std::string, ActiveName, "active_show_cfg");  // the activity's ID
  FIELD(int, UpperLimit);  // how many missed times a day can be made up for
  NAMES(int, GoldEXP, "allocation_exp_cfg");  // a formula of "allocation_exp_cfg"; below 1: none
  FIELD(int64_t, GoldCoin);  // silver
  NAMES(std::string, GoldItem, "thing;");  // items: "20210001;20210002"
  FIELD(std::string, GetItem);  // how many of each item
  FIELD(int, GoldSpend);
  FIELD(int, VIPLimitAdd);  // additional ones for VIPs
  FIELD(int, VIPGoldSpend);
  FIELD(int, IsCopy);  // 1: paying with gold also gives another entry
  NAMES(int, CoinEXP, "allocation_exp_cfg");
  FIELD(double, CoinEXPRatio);
  NAMES(std::string, CoinItem, "thing;");
  FIELD(std::string, CoinGetItem);
  FIELD(int, CoinSpend);
  NAMES(std::string, Language, "text");

  std::vector<DropItem> Items(bool forGold) const;
  // The price for `times` missed rewards, and `vipTimes` more that only VIPs can buy back.
  int64_t Price(bool forGold, int64_t times, int64_t vipTimes) const {
    return forGold ? times * GoldSpend + vipTimes * VIPGoldSpend : (times + vipTimes) * CoinSpend;
  }
};
class ResourceBackCfgLoader : public LoaderOf<ResourceBack, "active_getback_cfg"> {
 public:
  Row<ResourceBack> GetActivenName(std::string_view activity) const;
};
