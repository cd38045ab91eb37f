#pragma once
#include "base/enum_names.h"
#include "base/variant.h"
#include "platform/scene/manager.h"

// Events of the game and its connection. Those up to EngineCpAddMultiSceneObject come from the connection's threads,
// and their only argument is the received message.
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

// Calls the registered callbacks of an event. If a callback throws, that is logged and the remaining ones are skipped.
// Register and raise events on the main thread. Events from other threads wait until the next frame, or longer while
// event firing is turned off.
class GameEventManager : public ManagerTemplate<GameEventManager> {
 public:
  // Registering a callback again makes the event call it once more.
  static void RegisterEvent(GameEventTypes event, GameEventCallback callback);
  // Removes the latest equal callback.
  static void UnregisterEvent(GameEventTypes event, const GameEventCallback& callback);

  static void RaiseEvent(GameEventTypes event, QuickVarList& args);  // the caller keeps `args`
  static void RaiseEvent(GameEventTypes event) {
    PooledList none;
    RaiseEvent(event, none);
  }

  // For any thread. Takes a received message or a list of arguments, which must not come from the pool.
  static void RaiseEventSocket(GameEventTypes event, Ref<Object> receiver);
  static void RaiseEventSocket(GameEventTypes event, Ref<QuickVarList> args = nullptr);
  // Waits until the callbacks have run or the manager has ended. Not for the main thread.
  static void RaiseEventSocketSync(GameEventTypes event, Ref<Object> receiver);  // lasting

  static inline bool EnableEventFiring = true;  // turned off while a level loads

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

  std::vector<CallbackList<GameEventTypes, QuickVarList&>> callbacks_;  // indexed by event
  std::vector<GameEvent> taken_;  // events taken from the queue
  size_t next_ = 0;               // the first of them that hasn't been raised
};
