#pragma once  // To know what the VIP level allows, and whether VIP is still valid: VipInfoManager::Allowed, IsVipVaild
#include "net/subscriptions.h"
#include "records/vip.h"
#include "tables/vip.h"

// The VIP benefits of the main player. Levels and prices are in tables/vip.h. IsTrueVIP in records/player_records.h
// tells whether the player has permanently reached a level.
//
//   int entries = 2 + VipInfoManager::Allowed(ActionType::VIP_TYPE_LOSE_TOWER_COUNT);
class VipInfoManager : public ManagerTemplate<VipInfoManager> {
 public:
  // How often the action is allowed, or above 0 for permissions; 0 if the server hasn't sent a limit.
  static int Allowed(ActionType action);
  // True if guild quests continue automatically.
  static bool HasPermission() { return Allowed(ActionType::VIP_TYPE_TASK_GUILD_AUTO) > 0; }  // lasting
  static FoundRow<VipLimits> GetLimitRec(ActionType action);  // none if the server hasn't sent it; that is logged

  static bool IsVipVaild();  // true while VIP of any level hasn't expired
  static bool HasFirstRecharge();
  static bool HasGetFirstRechargeReward();
  static bool IsGoodFirstBought(int product);  // true if the player has never bought it

  // Called after each change of the limits, also after a change of scene.
  using OnVipLimitInfoChange = Callback<void()>;
  static void RegisterCallback(OnVipLimitInfoChange callback) { Instance()->callbacks_.AddOnce(std::move(callback)); }
  static void UnregisterCallback(const OnVipLimitInfoChange& callback) { Instance()->callbacks_.RemoveFirst(callback); }

 private:
  void InitManager() override { scenes_.Listen(GameEventTypes::EnterScene, {this, &VipInfoManager::OnEnterScene}); }
  void OnEnterScene(GameEventTypes, QuickVarList&);

  Subscriptions scenes_, player_;
  CallbackList<> callbacks_;
};
