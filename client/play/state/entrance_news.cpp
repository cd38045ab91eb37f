#include "core/game_event_manager.h"
#include "net/held_messages.h"

// Delays messages that the server sends when the player enters a scene. Examples are the result of an event that ended
// while the player was away, and how long the player may stay. They wait until the main screen is ready, because panels
// would miss them before that.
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
