/*
 * Picks the products that a channel sells and the rewards for a first purchase.
 */
#include "tables/recharge.h"

REGISTER(RechargePayCfgLoader);
REGISTER(RechargeCfgLoader);

std::vector<Row<RechargePropCfg>> RechargePayCfgLoader::GetConfigsByChannel(const std::string& channel) const {
  auto soldBy = [&](std::string_view seller) {
    std::vector<Row<RechargePropCfg>> products;
    for (auto& [id, row] : GetData())
      if (row.ptsouce == seller) products.push_back(&row);
    return products;
  };
  auto own = channel.empty() ? std::vector<Row<RechargePropCfg>>() : soldBy(channel);
  // One row of its own is enough for a channel to get none of the default products.
  return own.empty() ? soldBy("default") : own;
}

std::vector<ItemInfo> RechargeCfgLoader::FirstRechargeRewards(int sex) const {
  return TableGate::IsOpen() ? ForSex(rewards_, sex) : std::vector<ItemInfo>();
}
