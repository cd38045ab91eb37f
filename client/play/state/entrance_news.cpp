#include "core/game_event_manager.h"
#include "net/held_messages.h"

// What the server tells at the entrance of a scene: the result for who was away when its event ended, how long he may
// stay.
// It waits until the main screen stands: the others would miss it.
class EntranceNews : public ManagerTemplate<EntranceNews> {
  static constexpr SERVER_CUSTOM_MESSAGE_ENUM ForScreens[] = {
      SERVER_CUSTOMMSG_FIGHT_RES,
      SERVER_QUESTION_FINISH,
      SERVER_QUESTION_PRIZE,
      SERVER_CUSTOM_ADVANCE_ACCOUNT,
      SERVER_CUSTOMMSG_CLONE_END,
      SERVER_CUSTOMMSG_SOUTH_RECORD,
      SERVER_CUSTOMMSG_CLONE_FINISH_TIME,
      SERVER_CUSTOMMSG_OPEN_DIALOG,
      SERVER_CUSTOMMSG_NEW_REDBAG,
      SERVER_CUSTOMMSG_FORBIDDEN_ARENA_REACH_MAX_ANGER,
      SERVER_CUSTOMMSG_LOSE_TOWER_REACH_MAX_ANGER,
      SERVER_CUSTOMMSG_FROZEN_SNOW_REACH_MAX_ANGER,
  };

  void InitManager() override {
    using enum GameEventTypes;
    GameEventManager::RegisterEvent(
        ExitScene, {this, [](GameEventTypes, QuickVarList&) { HeldMessages::Hold(ForScreens); }});
    GameEventManager::RegisterEvent(MainUIReady, {this, [](GameEventTypes, QuickVarList&) { HeldMessages::LetGo(); }});
  }
};
REGISTER(EntranceNews);
