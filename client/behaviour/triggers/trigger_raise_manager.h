#pragma once  // To know when the player comes near a place that the server has marked: TriggerRaiseManager::RegisterTriggerIn
#include "behaviour/missions/mission_event.h"
#include "core/game_event_manager.h"
#include "entity/registry/entity_manager.h"
#include "net/subscriptions.h"
#include "records/scenes.h"

// All SpringPlaces of the scene as events, whoever they are for. The server hears when the player comes near one; those
// that carry a text are told to whoever has registered instead, such as a panel with a button for it.
class TriggerRaiseManager : public ManagerTemplate<TriggerRaiseManager> {
 public:
  struct TriggerExecute : MissionExecute {
    using MissionExecute::MissionExecute;
    // none without such a node
    static Ref<TriggerExecute> IsTriggerExecute(int exe, int64_t key, MissionEvent& event, const std::string& text);
    float range = 0;
    Vec3 position{0};
    int64_t simpleKey = 0;
    std::string sparam;
  };
  using OnCustomTrigger = Callback<void(Ref<TriggerExecute>)>;

  // Until the scene is left. Out comes in every frame in which the player is outside of a row.
  static void RegisterTriggerIn(OnCustomTrigger listener) { Instance()->onCustomTriggerIn_.Add(std::move(listener)); }
  static void UnregisterTriggerIn(const OnCustomTrigger& listener) {  // lasting
    Instance()->onCustomTriggerIn_.RemoveFirst(listener);
  }
  static void RegisterTriggerOut(OnCustomTrigger listener) { Instance()->onCustomTriggerOut_.Add(std::move(listener)); }
  static void UnregisterTriggerOut(const OnCustomTrigger& listener) {  // lasting
    Instance()->onCustomTriggerOut_.RemoveFirst(listener);
  }

  static Ref<MissionEvent> CloneEvent();  // the scene's first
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

  Ref<NetObject> m_currentScene_;
  Ref<BaseEntity> m_playerEntity_;
  std::vector<Ref<PushMissionEvent>> m_sceneEvents_;
  std::vector<Ref<TriggerExecute>> m_triggerStayMissionList_;  // that he is inside of
  CallbackList<Ref<TriggerExecute>> onCustomTriggerIn_, onCustomTriggerOut_;
  std::unique_ptr<Subscriptions> record_;
};
