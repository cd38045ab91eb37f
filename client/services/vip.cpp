#include "services/vip.h"

#include "net/net_object_manager.h"
#include "net/server_time_manager.h"

REGISTER(VipInfoManager);

static std::optional<VipLimitRec> FindLimit(ActionType action) {
  Ref<NetObject> player = MainPlayer();
  auto cell = [&](int row, int column) { return player->GetRecordValue("VIPLimitRec", row, column).GetInt(); };
  for (int row = 0; player && row < player->GetRecordRowNum("VIPLimitRec"); ++row)
    if (cell(row, 0) == int(action)) return VipLimitRec{action, cell(row, 1), cell(row, 2)};
  return {};
}
std::optional<VipLimitRec> VipInfoManager::GetLimitRec(ActionType action) {
  const std::optional<VipLimitRec> limit = FindLimit(action);
  const std::string name(NameOf(action));
  if (!limit)
    LogError(Format("unable to get Vip limit record, because ActionType {0} is not existed",
        {name.empty() ? std::to_string(int(action)) : name}));
  return limit;
}
int VipInfoManager::Allowed(ActionType action) {
  const std::optional<VipLimitRec> limit = FindLimit(action);
  return limit ? limit->TotalCount : 0;
}

bool VipInfoManager::IsVipVaild() {
  return MainPlayer() &&
      ServerTimeManager::GetCurrDateTime() <
      ServerTimeManager::ConvertDoubleToDateTime(MainPlayer()->GetPropDouble("VIPEndDate"));
}
bool VipInfoManager::HasFirstRecharge() { return MainPlayer() && MainPlayer()->GetPropInt("HasRecharge") > 0; }
bool VipInfoManager::HasGetFirstRechargeReward() {
  return MainPlayer() && MainPlayer()->GetRecordValue("FirstRechargeRec", 0, 0).GetInt() == 1;
}
bool VipInfoManager::IsGoodFirstBought(int product) {
  Ref<NetObject> player = MainPlayer();
  for (int row = 0; player && row < player->GetRecordRowNum("RechargeRec"); ++row)
    if (player->GetRecordValue("RechargeRec", row, 0).GetInt() == product) return false;
  return true;
}

void VipInfoManager::OnEnterScene(GameEventTypes, QuickVarList&) {
  player_.EndAll();  // a new one in every scene
  player_.Listen(MainPlayer(), "VIPLimitRec", {this, &VipInfoManager::VIPLimitRecCallback});
}
