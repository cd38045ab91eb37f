#pragma once
#include "base/enum_names.h"
#include "platform/scene/manager.h"

// Milestones that a shop which sent the player wants to hear of. Purchases and levels are found by
// their names.
ENUM(AdjustEventType, None = 0, Install, EnterGame, ExitGame, CheckLogin, Purchase_60, Purchase_itembox, Purchase_300,
    Purchase_980, Purchase_1280, Purchase_1980, Purchase_package1, Purchase_3280, Purchase_package2, Purchase_package3,
    Purchase_6480, Purchase_20000, PurchaseSuccess, PurchaseFail, ShopiconClick, Level_10, Level_20, Level_30, Level_40,
    Level_50, Level_60, Level_70, Level_80, Level_90, Level_100, Create);

// Has the host tell the attribution service. Events without a row in "adjust_cfg" are not sent.
class AdjustManager : public ManagerTemplate<AdjustManager> {
 public:
  static void AdjustTrackEvent(AdjustEventType event);
  static void AdjustTrackPurchaseEvent(std::string_view productId);  // "shop.gold.980": Purchase_980
  OPERATION(AdjustTrackLevelEvent);
  static void AdjustTrackLevelEvent(int level);                      // every tenth up to 100
};
