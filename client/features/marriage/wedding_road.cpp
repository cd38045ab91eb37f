#include "core/panels.h"
#include "net/subscriptions.h"
#include "records/weddings.h"
#include "ui/panels/main_panels.h"
#include "ui/panels/out_of_sight.h"

// Hides all other panels on the wedding road, so that only the flowers are visible. Does so again after a reconnect.
class WeddingRoad : public ManagerTemplate<WeddingRoad> {
  void InitManager() override {
    GameEventManager::RegisterEvent(GameEventTypes::MainUIReady, {this, [this](GameEventTypes, QuickVarList&) {
      state_.EndAll();
      state_.Listen(MainPlayer(), prop::marri_state, {this, &WeddingRoad::Follow});
      CallLater(0, {this, &WeddingRoad::Follow});  // later, when all panels are open again
    }});
    GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, [this](GameEventTypes, QuickVarList&) {
      state_.EndAll();
      others_.End();
      isOnRoad_ = false;
    }});
  }
  void Follow() {
    const bool was = std::exchange(isOnRoad_, IsOnWeddingRoad(MainPlayer()));
    if (isOnRoad_) {
      GameItemUtil::CloseAllUnusePanel(others_);
      CallPanel("DualTouchPanel", "HideSkillUI");
    } else if (was) {
      others_.End();
      CallPanel("DualTouchPanel", "ShowSkillUI");
    }
  }
  Subscriptions state_;
  OutOfSight others_;
  bool isOnRoad_ = false;
};
REGISTER(WeddingRoad);
