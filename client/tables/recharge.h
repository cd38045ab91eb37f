#pragma once
#include "core/config/loader_of.h"
#include "core/config/parse_util.h"

// Products that players buy with real money.
struct RechargePropCfg {
  FIELD(std::string, ptsouce);  // the channel that sells it; "default": all channels without rows of their own
  FIELD(int, ID);
  NAMES(std::string, Name, "text");  // a key; {0} is the gold
  FIELD(float, PayMoney);
  FIELD(std::string, Productid);  // the ID at the channel
  FIELD(std::string, iosProductid);
  NAMES(std::string, Gold, "Type=1: thing_count;");  // the gold it gives; for a pack "id_count;id_count"
  FIELD(std::string, FirstPayGold);  // additional gold for the first purchase
  NAMES(std::string, PayUnit, "text");  // a key: the currency, shown before the price
  FIELD(int, Index);
  FIELD(int, Type);  // 0: gold, 1: a pack
  FIELD(std::string, PayMoney_Google);
  FIELD(std::string, OnestoreProductid);
  NAMES(std::vector<ItemInfo>, ItemList, "thing,count,any;");  // the items in the pack

  bool IsPack() const { return Type == 1; }
};
class RechargePayCfgLoader : public LoaderOf<RechargePropCfg, "buy_gold_cfg", &RechargePropCfg::ID,
                                 TableFormat::MessagePack, Repeated::EndsTable> {
 public:
  std::vector<Row<RechargePropCfg>> GetConfigsByChannel(const std::string& channel) const;
  Row<RechargePropCfg> GetConfigByRechargeID(int product) const { return GetConfig(product); }
};

// Additional rewards for the first purchase.
struct RewardCfg {
  FIELD(int, ID);
  NAMES(std::string, itemID, "profession_prize_count;");  // sex (99: both), item and count: "99_20210001_5"
};
class RechargeCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<RewardCfg>("first_reward_cfg", {this, &RechargeCfgLoader::ReadRow}); }
  std::vector<ItemInfo> FirstRechargeRewards(int sex) const;  // the rewards of all rows for a player of that sex

 private:
  void ReadRow(RewardCfg& row) { ConfigParseUtil::SplitItemInfo(row.itemID, rewards_); }
  std::vector<ItemInfo> rewards_;
};
