#include "core/config/panel_tables.h"
#include "core/managers.h"
#include "core/panels.h"
#include "core/start/state_controller_manager.h"

// The player is in the world. Entered again for each new scene, just before the event EnterScene.
class WorldState : public IState {
  void Enter() override {
    GameEventManager::RegisterEvent(GameEventTypes::EnterScene, {this, &WorldState::OnEnterScene});
  }
  void Exit() override {
    GameEventManager::UnregisterEvent(GameEventTypes::EnterScene, {this, &WorldState::OnEnterScene});
  }

  void OnEnterScene(GameEventTypes, QuickVarList& args) {
    for (auto& [name, row] : ConfigManager::Get<PreloadPanelCfgLoader>()->GetData())
      if (!GetPanel(name))  // if a panel fails, the others still open
        Guarded([&, &name = name, &row = row] {
          OpenPanel(name, row.MaxDepth == -1 ? UILAYER::LOW : row.MaxDepth == 1 ? UILAYER::HIGH : UILAYER::NORMAL);
        });
    GameEventManager::RaiseEvent(GameEventTypes::MainUIReady, args);
    CallManager("GraphicsQualityManager", "SendCustomVisualPlayer");
  }
};
REGISTER(WorldState);
