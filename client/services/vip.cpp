/*
 * Answers from the main player's records at the time of the call, and tells listeners when the VIP
 * limits change.
 */
#include "services/vip.h"

#include "net/net_object_manager.h"
#include "net/server_time_manager.h"
#include "records/shop.h"

REGISTER(VipInfoManager);

FoundRow<VipLimits> VipInfoManager::GetLimitRec(ActionType action) {
  const auto limit = VipLimits::Find(MainPlayer(), int(action));
  // An action without a name is logged by its number.
  const std::string name(NameOf(action));
  if (!limit)
    LogError(Format("unable to get Vip limit record, because ActionType {0} is not existed",
        {name.empty() ? std::to_string(int(action)) : name}));
  return limit;
}
int VipInfoManager::Allowed(ActionType action) { return VipLimits::Find(MainPlayer(), int(action))->most; }

bool VipInfoManager::IsVipVaild() {
  // The end date is compared with the server's time, so the device's clock doesn't matter. Without
  // a player there is no VIP.
  return MainPlayer() &&
      ServerTimeManager::GetCurrDateTime() <
      ServerTimeManager::ConvertDoubleToDateTime(MainPlayer()->Get(prop::VIPEndDate));
}
bool VipInfoManager::HasFirstRecharge() { return MainPlayer() && MainPlayer()->Get(prop::HasRecharge) > 0; }
bool VipInfoManager::HasGetFirstRechargeReward() { return FirstPaymentGift::Of(MainPlayer())[0].taken == 1; }
bool VipInfoManager::IsGoodFirstBought(int product) { return !BoughtProducts::Has(MainPlayer(), product); }

void VipInfoManager::OnEnterScene(GameEventTypes, QuickVarList&) {
  player_.EndAll();  // each scene has a new player object
  // `callbacks_` belongs to the manager and not to the player object, so listeners needn't
  // register again in a new scene.
  player_.Listen<VipLimits>(MainPlayer(), {this, [this] { callbacks_(); }});
}
