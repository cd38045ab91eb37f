#pragma once  // To know what the player's VIP level allows, and whether it is valid: VipInfoManager::Allowed, IsVipVaild
#include "net/subscriptions.h"
#include "records/vip.h"
#include "tables/vip.h"

// What VIP gives the main player. Levels and prices are in tables/vip.h; whether he has reached a level for good
// says IsTrueVIP in records/player_records.h.
//
//   int entries = 2 + VipInfoManager::Allowed(ActionType::VIP_TYPE_LOSE_TOWER_COUNT);
class VipInfoManager : public ManagerTemplate<VipInfoManager> {
 public:
  static int Allowed(ActionType action);  // how often, or above 0: that he may; 0 for what the server has not told of
  // whether guild tasks are done by themselves
  static bool HasPermission() { return Allowed(ActionType::VIP_TYPE_TASK_GUILD_AUTO) > 0; }  // lasting
  static FoundRow<VipLimits> GetLimitRec(ActionType action);  // none, and a line in the log, for such

  static bool IsVipVaild();  // it has not run out; of whichever level
  static bool HasFirstRecharge();
  static bool HasGetFirstRechargeReward();
  static bool IsGoodFirstBought(int product);  // he has never bought it

  // Called after each change of what is allowed, from scene to scene.
  using OnVipLimitInfoChange = Callback<void()>;
  static void RegisterCallback(OnVipLimitInfoChange callback) { Instance()->callbacks_.AddOnce(std::move(callback)); }
  static void UnregisterCallback(const OnVipLimitInfoChange& callback) { Instance()->callbacks_.RemoveFirst(callback); }

 private:
  void InitManager() override { scenes_.Listen(GameEventTypes::EnterScene, {this, &VipInfoManager::OnEnterScene}); }
  void OnEnterScene(GameEventTypes, QuickVarList&);

  Subscriptions scenes_, player_;
  CallbackList<> callbacks_;
};
