#pragma once  // To know when the player comes near a marked place: TriggerRaiseManager::RegisterTriggerIn
#include "behaviour/missions/mission_event.h"
#include "core/game_event_manager.h"
#include "entity/registry/entity_manager.h"
#include "net/subscriptions.h"
#include "records/scenes.h"

// All SpringPlaces of the scene as events, for every group. The manager tells the server when the player comes near
// one. For places with a text, it calls the registered listeners instead, such as a panel with a button for the place.
class TriggerRaiseManager : public ManagerTemplate<TriggerRaiseManager> {
 public:
  struct TriggerExecute : MissionExecute {
    using MissionExecute::MissionExecute;
    // none if there is no such node
    static Ref<TriggerExecute> IsTriggerExecute(int exe, int64_t key, MissionEvent& event, const std::string& text);
    float range = 0;
    Vec3 position{0};
    int64_t simpleKey = 0;
    std::string sparam;
  };
  using OnCustomTrigger = Callback<void(Ref<TriggerExecute>)>;

  // Listeners are removed when the scene ends. Out is called in each frame in which the player is outside.
  static void RegisterTriggerIn(OnCustomTrigger listener) { Instance()->onCustomTriggerIn_.Add(std::move(listener)); }
  static void UnregisterTriggerIn(const OnCustomTrigger& listener) {  // lasting
    Instance()->onCustomTriggerIn_.RemoveFirst(listener);
  }
  static void RegisterTriggerOut(OnCustomTrigger listener) { Instance()->onCustomTriggerOut_.Add(std::move(listener)); }
  static void UnregisterTriggerOut(const OnCustomTrigger& listener) {  // lasting
    Instance()->onCustomTriggerOut_.RemoveFirst(listener);
  }

  static Ref<MissionEvent> CloneEvent();  // the first event of the scene
  static Ref<MissionEvent> FindMissionByRuleID(int rule);
  static Ref<TriggerExecute> FindMissionByRuleID(int rule, int exe);

  void AddMissionEvent(int rule, int exe, int64_t key, const std::string& text);
  bool RemoveMissionExecute(int rule, int exe);
  bool RemoveMissionEvent(int rule);

 private:
  void InitManager() override;
  void OnUpdate() override;
  void OnEnterScene(GameEventTypes, QuickVarList&);
  void OnExitScene(GameEventTypes, QuickVarList&);
  void OnSpringLeft(const SpringLeft& left);
  void OnRecord(
      Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant& before);
  void Add(const SpringPlaces& spring);
  void Measure(const Ref<TriggerExecute>& execute);

  Ref<NetObject> currentScene_;
  Ref<BaseEntity> playerEntity_;
  std::vector<Ref<PushMissionEvent>> sceneEvents_;
  std::vector<Ref<TriggerExecute>> triggerStayMissionList_;  // the places that the player is in
  CallbackList<Ref<TriggerExecute>> onCustomTriggerIn_, onCustomTriggerOut_;
  std::unique_ptr<Subscriptions> record_;
};
