#pragma once
#include "base/enum_names.h"
#include "base/variant.h"
#include "platform/scene/manager.h"

// What happens in the game, and to the connection. Those up to EngineCpAddMultiSceneObject come from
// the connection's threads; one received message is their only argument.
ENUM(GameEventTypes, Inavlid, ConnectedToServer, DisconnectedFromServer, ConnectServerFailed, EngineLoginSuccess,
    EngineDeclarePropertyTable, EngineDeclareRecordTable, EngineEnterScene, EngineAddSceneObject,
    EngineRemoveSceneObject, EngineSetSceneProperty, EngineSetObjectProperty, EngineCreateView, EngineDeleteView,
    EngineSetViewPropery, EngineViewAdd, EngineViewRemove, EngineViewChange, EngineRecordAddRow, EngineRecordRemoveRow,
    EngineRecordSetValue, EngineRecordClear, EngineServerCustom, EngineRelocate, EngineMove, EngineMultiMove,
    EngineSetMultiObjectProp, EngineAddMultiSceneObject, EngineRemoveMultiSceneObject, EngineServerErrorCode,
    EngineIdle, EngineLoginQueue, EngineRoleTransfered, EngineSetLoginString, EngineCpAddSceneObject,
    EngineCpRecordAddRow, EngineCpViewAdd, EngineCpServerCustom, EngineCpMultiMove, EngineCpSetMultiObjectProp,
    EngineCpAddMultiSceneObject, ExitScene, EnterScene, MainUIReady, BeginSkill, EndSkill, EntityCreated, EntityDestroy,
    StartSmart, StopSmart, CutsceneBegin, CutsceneEnd, NetViewAdd, TaskFinished, FakeRuleComplete, ChatDatasReady,
    ChatData, SystemMessage, ChatPlayerInfo, ChatClear, SkillDamage, SkillMiss, SkillDizz, PlayerAddHp, PlayerAddMp,
    PlayerAddExp, RedPointRefresh, OpenDrug, ClosePanellevelone, OpenPanellevelone, ClosePanelEvent, OpenPanelEvent,
    DestroyPanelEvent, ExecuteMainTask, KillNpc, ClickWidget, LongPressGuide, ClientRuleEnd, VoiceRecordFinish,
    VoiceRecognizeFinish, VoicePlayFinish, FlyHitEvent, ReleaseSkill, ActivityStatusChange);

using GameEventCallback = Callback<void(GameEventTypes event, QuickVarList& args)>;

// Who wants to know of an event registers a callback; whoever raises it calls them all. An exception
// is logged, and those after it are not called. Registering and raising are for the main thread; events from
// other threads wait in a queue for the next frame, and as long as firing is switched off.
class GameEventManager : public ManagerTemplate<GameEventManager> {
 public:
  static void RegisterEvent(GameEventTypes event, GameEventCallback callback);    // twice: called twice
  static void UnregisterEvent(GameEventTypes event, const GameEventCallback& callback);  // the latest equal one

  static void RaiseEvent(GameEventTypes event, QuickVarList& args);  // the caller keeps the list
  static void RaiseEvent(GameEventTypes event) {
    PooledList none;
    RaiseEvent(event, none);
  }

  // From any thread, with a received message or with a list of its own (not from the pool).
  static void RaiseEventSocket(GameEventTypes event, Ref<Object> receiver);
  static void RaiseEventSocket(GameEventTypes event, Ref<QuickVarList> args = nullptr);
  // Returns once the event's callbacks have run, or the bus has ended. Never on the main thread.
  static void RaiseEventSocketSync(GameEventTypes event, Ref<Object> receiver);  // lasting

  static inline bool EnableEventFiring = true;  // off while a level loads

 private:
  struct GameEvent {
    GameEventTypes type;
    Ref<QuickVarList> args;
    Ref<Object> receiver;
  };
  struct Queue;
  static Queue& Waiting();
  static uint64_t Push(GameEvent event);

  void InitManager() override;
  void OnUpdate() override;
  void OnDestroy() override;
  bool RaiseTaken();

  std::vector<CallbackList<GameEventTypes, QuickVarList&>> callbacks_;  // by event
  std::vector<GameEvent> taken_;  // from the queue
  size_t next_ = 0;               // the first of them that has not been raised
};
