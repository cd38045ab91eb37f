#pragma once
#include "base/enum_names.h"
#include "platform/scene/manager.h"

// Events that are reported to the service that brought the player. The names of purchases and levels are used to look
// them up.
ENUM(AdjustEventType, None = 0, Install, EnterGame, ExitGame, CheckLogin, Purchase_60, Purchase_itembox, Purchase_300,
    Purchase_980, Purchase_1280, Purchase_1980, Purchase_package1, Purchase_3280, Purchase_package2, Purchase_package3,
    Purchase_6480, Purchase_20000, PurchaseSuccess, PurchaseFail, ShopiconClick, Level_10, Level_20, Level_30, Level_40,
    Level_50, Level_60, Level_70, Level_80, Level_90, Level_100, Create);

// Sends events to the attribution service through the host. Events without a row in "adjust_cfg" are ignored.
class AdjustManager : public ManagerTemplate<AdjustManager> {
 public:
  static void AdjustTrackEvent(AdjustEventType event);
  static void AdjustTrackPurchaseEvent(std::string_view productId);  // "shop.gold.980" gives Purchase_980
  OPERATION(AdjustTrackLevelEvent);
  static void AdjustTrackLevelEvent(int level);                      // only every tenth level, up to 100
};
