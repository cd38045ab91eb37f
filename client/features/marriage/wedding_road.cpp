#include "core/game_event_manager.h"
#include "core/panels.h"
#include "net/net_object_manager.h"
#include "ui/panels/main_panels.h"

// On the wedding road nothing stands before the flowers: neither once a window has closed, nor after a lost connection.
class WeddingRoad : public ManagerTemplate<WeddingRoad> {
  void InitManager() override {
    for (auto comesBack : {GameEventTypes::MainUIReady, GameEventTypes::ClosePanellevelone})
      GameEventManager::RegisterEvent(comesBack, {this, [this](GameEventTypes, QuickVarList&) {
        if (IsOnRoad() && !std::exchange(clears_, true)) CallLater(0, {this, &WeddingRoad::Clear});
      }});
  }
  static bool IsOnRoad() {
    constexpr int inProcession = 3;
    return MainPlayer() && MainPlayer()->GetPropInt("marri_state") == inProcession;
  }
  void Clear() {
    clears_ = false;
    if (!IsOnRoad()) return;
    GameItemUtil::CloseAllUnusePanel();
    CallPanel("DualTouchPanel", "HideSkillUI");
  }
  bool clears_ = false;  // in the next frame, once all that comes back is there
};
REGISTER(WeddingRoad);
