#pragma once  // To know the events that run around the player: MissionEventManager
#include "behaviour/missions/mission_event.h"
#include "entity/registry/entity_manager.h"
#include "net/subscriptions.h"

enum class MissionEventChangedType { AddMission, RemoveMission, ClearMission, ChangeMission };

// The events of a scene that concern the player: which ones run, what they wait for, and their progress. The server
// keeps them in records of the player and the scene. This manager also tells the server when the player reaches the
// place of a step. So only code that needs it should create it, such as the list of events.
class MissionEventManager : public ManagerTemplate<MissionEventManager> {
 public:
  // `mission` is empty when the event has been removed
  using OnMissionInfoChanged = Callback<void(MissionEventChangedType change, int rule, Ref<MissionEvent> mission)>;
  // A person to talk to or an item to gather: the step, the person or none, and the key of a trigger or 0.
  using Raised = CallbackList<Ref<MissionExecute>, Ref<BaseEntity>, int64_t>;

  // Each registration calls all callbacks, old and new, for all present missions.
  static void RegisterMissionChanged(OnMissionInfoChanged callback);
  static void UnRegisterMissionChanged(const OnMissionInfoChanged& callback) {
    Instance()->missionChanged_.RemoveFirst(callback);
  }
  // lasting: In and Out are called in each frame, while the player is there or away; dialogs once, on arrival
  static Raised& CollectEventTriggerIn() { return Instance()->collectIn_; }
  static Raised& CollectEventTriggerOut() { return Instance()->collectOut_; }
  static Raised& DialogEventRaised() { return Instance()->dialogs_; }

  static Ref<MissionEvent> FindMissionByRuleID(int rule);
  static Ref<MissionExecute> FindMissionExecute(int rule, int exe);

  void AddMissionEvent(int rule, int exe, int command, int rest);  // adds a step of the player's own events
  // Adds a step of an event that the player takes part in.
  void AddMissionEvent(int rule, int exe, int command, int rest, int schedule);
  void ReadSceneProgressThenAdd(int rule);
  bool RemoveMissionExecute(int rule, int exe);
  bool RemoveMissionEvent(int rule);
  void ClearMissions();

 private:
  // For triggers of the scene, see behaviour/triggers.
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
  Ref<Kind> Add(int rule, int exe, int command, int rest);  // returns none if the mission exists
  bool IsCompleteTakeEventExecute(int rule, int exe);
  void Raise(Raised& callbacks, int rule, int exe, int64_t trigger);
  void Tell(MissionEventChangedType change, int rule);
  void Forget(int rule);
  void ExecuteUpdate(const MissionEvent& mission, const Ref<MissionExecute>& execute);
  void Gather(const Ref<MissionExecute>& execute, const CollectEventParam& what);
  void CheckGroupMission();

  Ref<NetObject> player_, currentScene_;
  Ref<BaseEntity> playerEntity_;
  std::vector<Ref<MissionEvent>> missions_;
  struct Joined {
    int rule;
    Ref<MissionExecute> execute;
  };
  std::vector<Joined> takeEventList_;  // steps that join the event of another rule
  std::vector<Ref<MissionExecute>> triggerStayMissionList_;  // steps whose place the player is in
  int groupMainEventID_ = 0;  // 0: not read yet
  CallbackList<MissionEventChangedType, int, Ref<MissionEvent>> missionChanged_;
  Raised collectIn_, collectOut_, dialogs_;
  std::unique_ptr<Subscriptions> records_;
};
