#pragma once  // To know the events through which something of the day is done: EventsOf; and what making up for it brings and costs: ResourceBack
#include "tables/daily_activities.h"
#include "tables/items.h"

// By their rules; none for what is no event. The first one counts the entries.
std::vector<int> EventsOf(const ActiveMainCfg& activity);
std::vector<int> EventsOf(const ActiveTimeCfg& event);

// What was missed can be made up for, with silver or, for better prizes, with gold.
struct ResourceBack {
  FIELD(int, ID);
  NAMES(std::string, ActiveName, "active_show_cfg");  // the number of the activity
  FIELD(int, UpperLimit);  // that come back of a day
  NAMES(int, GoldEXP, "allocation_exp_cfg");  // a formula of "allocation_exp_cfg"; below 1: none
  FIELD(int64_t, GoldCoin);  // silver
  NAMES(std::string, GoldItem, "thing;");  // "20210001;20210002"
  FIELD(std::string, GetItem);  // and how many of each
  FIELD(int, GoldSpend);
  FIELD(int, VIPLimitAdd);  // so many more for VIPs
  FIELD(int, VIPGoldSpend);
  FIELD(int, IsCopy);  // 1: for gold he may also go there once more
  NAMES(int, CoinEXP, "allocation_exp_cfg");
  FIELD(double, CoinEXPRatio);
  NAMES(std::string, CoinItem, "thing;");
  FIELD(std::string, CoinGetItem);
  FIELD(int, CoinSpend);
  NAMES(std::string, Language, "text");

  std::vector<DropItem> Items(bool forGold) const;
  // What so many cost, those that only VIPs have last.
  int64_t Price(bool forGold, int64_t times, int64_t vipTimes) const {
    return forGold ? times * GoldSpend + vipTimes * VIPGoldSpend : (times + vipTimes) * CoinSpend;
  }
};
class ResourceBackCfgLoader : public LoaderOf<ResourceBack, "active_getback_cfg"> {
 public:
  Row<ResourceBack> GetActivenName(std::string_view activity) const;
};
