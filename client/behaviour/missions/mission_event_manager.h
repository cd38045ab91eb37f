#pragma once  // To know the events that run around the player: MissionEventManager
#include "behaviour/missions/mission_event.h"
#include "entity/registry/entity_manager.h"
#include "net/subscriptions.h"

enum class MissionEventChangedType { AddMission, RemoveMission, ClearMission, ChangeMission };

// The events of a scene that concern the player, as the server keeps them in records of his and of the scene: what
// runs, what it still waits for, how far it is. It also tells the server when he reaches a place that an event
// waits for, so it is made by those who need it, such as the list of events, and by nobody else.
class MissionEventManager : public ManagerTemplate<MissionEventManager> {
 public:
  // `mission` is empty when it was removed
  using OnMissionInfoChanged = Callback<void(MissionEventChangedType change, int rule, Ref<MissionEvent> mission)>;
  // Somebody or something to talk to, or to gather: the execute, an NPC or none, and the key of a trigger or 0.
  using Raised = CallbackList<Ref<MissionExecute>, Ref<BaseEntity>, int64_t>;

  // At each registration all callbacks, old and new, hear of all missions that there are.
  static void RegisterMissionChanged(OnMissionInfoChanged callback);
  static void UnRegisterMissionChanged(const OnMissionInfoChanged& callback) {
    Instance()->missionChanged_.RemoveFirst(callback);
  }
  // lasting. In and Out are raised in every frame in which the player is there, or away; dialogs once, when he comes.
  static Raised& CollectEventTriggerIn() { return Instance()->collectIn_; }
  static Raised& CollectEventTriggerOut() { return Instance()->collectOut_; }
  static Raised& DialogEventRaised() { return Instance()->dialogs_; }

  static Ref<MissionEvent> FindMissionByRuleID(int rule);
  static Ref<MissionExecute> FindMissionExecute(int rule, int exe);

  void AddMissionEvent(int rule, int exe, int command, int rest);  // one of the player's own
  void AddMissionEvent(int rule, int exe, int command, int rest, int schedule);  // one that he takes part in
  void ReadSceneProgressThenAdd(int rule);
  bool RemoveMissionExecute(int rule, int exe);
  bool RemoveMissionEvent(int rule);
  void ClearMissions();

 private:
  // For the places of a scene, see behaviour/triggers.
  OPERATION(OnDialogPosRaised);
  void OnDialogPosRaised(int rule, int exe, int64_t trigger) { Raise(dialogs_, rule, exe, trigger); }
  OPERATION(OnCollectEventTriggerRaised);
  void OnCollectEventTriggerRaised(int rule, int exe, int64_t trigger) { Raise(collectIn_, rule, exe, trigger); }
  OPERATION(OnCollectEventTriggerUnraised);
  void OnCollectEventTriggerUnraised(int rule, int exe, int64_t trigger) { Raise(collectOut_, rule, exe, trigger); }

  using Change = NetObjectRecordChangeTypes;
  void InitManager() override;
  void OnUpdate() override;
  void LoadManager(GameEventTypes, QuickVarList&);
  void ExitScene(GameEventTypes, QuickVarList&);
  void OnToldEvent(Ref<NetObject>, const std::string&, Change change, int row, int, const Variant& before);
  void OnOwnStep(Ref<NetObject>, const std::string&, Change change, int row, int column, const Variant& before);
  void OnSceneEvent(Ref<NetObject>, const std::string&, Change change, int row, int column, const Variant&);
  void OnEventStep(Ref<NetObject>, const std::string&, Change change, int row, int, const Variant& before);

  template <class Kind>
  Ref<Kind> Add(int rule, int exe, int command, int rest);  // none unless it is a new one
  bool IsCompleteTakeEventExecute(int rule, int exe);
  void Raise(Raised& callbacks, int rule, int exe, int64_t trigger);
  void Tell(MissionEventChangedType change, int rule);
  void Forget(int rule);
  void ExecuteUpdate(const MissionEvent& mission, const Ref<MissionExecute>& execute);
  void Gather(const Ref<MissionExecute>& execute, const CollectEventParam& what);
  void CheckGroupMission();

  Ref<NetObject> m_player_, m_currentScene_;
  Ref<BaseEntity> m_playerEntity_;
  std::vector<Ref<MissionEvent>> missions_;
  struct Joined {
    int rule;
    Ref<MissionExecute> execute;
  };
  std::vector<Joined> m_takeEventList_;  // executes that join the event of another rule
  std::vector<Ref<MissionExecute>> m_triggerStayMissionList_;  // whose place the player is in
  int m_groupMainEventID_ = 0;  // 0: not yet read
  CallbackList<MissionEventChangedType, int, Ref<MissionEvent>> missionChanged_;
  Raised collectIn_, collectOut_, dialogs_;
  std::unique_ptr<Subscriptions> records_;
};
