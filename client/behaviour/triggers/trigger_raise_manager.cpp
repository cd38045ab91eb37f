/*
 * Measures in every frame how far the player is from the marked places of the scene. The rows of
 * SpringPlaces become executes, grouped into one event for each rule, and are added and removed as
 * the record changes. Measure compares the distances and keeps a list of the places that the
 * player is in, so that an arrival is reported once. The report goes to the server or, for a place
 * with a text, to the listeners. Leaving the scene empties all lists.
 */
#include "behaviour/triggers/trigger_raise_manager.h"

#include "entity/players/player_entity.h"
#include "net/hearing.h"
#include "net/network_manager.h"
#include "records/scenes.h"

REGISTER(TriggerRaiseManager);

using Execute = TriggerRaiseManager::TriggerExecute;

Ref<Execute> Execute::IsTriggerExecute(int exe, int64_t key, MissionEvent& event, const std::string& text) {
  Ref<Execute> execute = New<Execute>(exe, 0, 0, event);
  // The range and the coordinates come from this element, so an execute without it can't be
  // measured.
  if (!execute->m_exeElement) return nullptr;
  auto number = [&](std::string_view attribute) {
    return float(ParseDouble(execute->m_exeElement->GetProp(attribute)));
  };
  execute->simpleKey = key;
  execute->sparam = text;
  execute->range = number("range");
  execute->position = {number("x"), number("y"), number("z")};
  return execute;
}

// ---- entering and leaving a scene

void TriggerRaiseManager::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::EnterScene, {this, &TriggerRaiseManager::OnEnterScene});
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &TriggerRaiseManager::OnExitScene});
  Listen<SpringLeft>({this, &TriggerRaiseManager::OnSpringLeft});
}
void TriggerRaiseManager::OnEnterScene(GameEventTypes, QuickVarList&) {
  if ((currentScene_ = NetObjectManager::Scene())) {
    record_ = std::make_unique<Subscriptions>();
    record_->Listen<SpringPlaces>(currentScene_, {this, &TriggerRaiseManager::OnRecord});
    // Adds the rows that exist already; OnRecord only hears of later changes.
    for (const SpringPlaces& spring : SpringPlaces::Of(currentScene_)) Add(spring);
  }
  // OnUpdate measures nothing while this is null.
  playerEntity_ = EntityManager::MainPlayer();
}
void TriggerRaiseManager::OnExitScene(GameEventTypes, QuickVarList&) {
  triggerStayMissionList_.clear();
  sceneEvents_.clear();
  // The listeners go with the scene, so a panel that outlives it has to register again.
  onCustomTriggerIn_.RemoveAll();
  onCustomTriggerOut_.RemoveAll();
  record_ = nullptr;
  playerEntity_ = nullptr;
  currentScene_ = nullptr;
}
void TriggerRaiseManager::Add(const SpringPlaces& spring) {
  AddMissionEvent(spring.rule, spring.execute, spring.key, spring.text);
}
void TriggerRaiseManager::OnRecord(
    Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int, const Variant& before) {
  // The new row is read from the record itself. A removed one is no longer there and is rebuilt
  // from the value before the change. Other kinds of change have no effect.
  if (change == NetObjectRecordChangeTypes::AddRow) Add(SpringPlaces::Of(currentScene_)[row]);
  if (change != NetObjectRecordChangeTypes::RemoveRow) return;
  const SpringPlaces removed = SpringPlaces::Removed(before);
  RemoveMissionExecute(removed.rule, removed.execute);
}

// ---- events

Ref<MissionEvent> TriggerRaiseManager::CloneEvent() {
  auto& events = Instance()->sceneEvents_;
  // Returns the event in the list itself and not a copy, so changes to it affect the scene. Null
  // if there are no events.
  return events.empty() ? nullptr : events.front();
}
Ref<MissionEvent> TriggerRaiseManager::FindMissionByRuleID(int rule) {
  for (auto& event : Instance()->sceneEvents_)
    if (event->m_ruleID() == rule) return event;
  return nullptr;
}
Ref<Execute> TriggerRaiseManager::FindMissionByRuleID(int rule, int exe) {
  Ref<MissionEvent> event = FindMissionByRuleID(rule);
  Ref<MissionExecute> execute = event ? event->FindExecute(exe) : nullptr;
  return execute ? execute.As<TriggerExecute>() : nullptr;
}
void TriggerRaiseManager::AddMissionEvent(int rule, int exe, int64_t key, const std::string& text) {
  Ref<MissionEvent> event = FindMissionByRuleID(rule);
  // The event has to exist before its execute, which is created with a reference to it. It joins
  // the list only after the execute has been found, so a failed lookup leaves no empty event
  // behind. Two rows with rule 12 and executes 1 and 2 give one event with two executes.
  Ref<PushMissionEvent> added = event ? nullptr : New<PushMissionEvent>(rule);
  if (added) event = added;
  Ref<TriggerExecute> execute = TriggerExecute::IsTriggerExecute(exe, key, *event, text);
  if (!execute) return;
  event->AddExecute(execute);
  if (added) sceneEvents_.push_back(added);
}
bool TriggerRaiseManager::RemoveMissionExecute(int rule, int exe) {
  Ref<MissionEvent> event = FindMissionByRuleID(rule);
  if (!event) return false;
  // Listeners are told before the removal, so a panel can still use the execute that it shows.
  if (Ref<TriggerExecute> execute = FindMissionByRuleID(rule, exe); execute && !execute->sparam.empty())
    onCustomTriggerOut_.CallEach(execute);
  // The whole event goes only if RemoveExecute returns true. Otherwise the event stays, and the
  // result is true as well.
  return !event->RemoveExecute(exe) || RemoveMissionEvent(rule);
}
bool TriggerRaiseManager::RemoveMissionEvent(int rule) {
  return std::erase_if(sceneEvents_, [&](auto& event) { return event->m_ruleID() == rule; }) > 0;
}

// ---- the player's position

void TriggerRaiseManager::OnUpdate() {
  if (!playerEntity_) return;
  const auto events = sceneEvents_;  // a copy, because listeners may change the list
  for (auto& event : events) {
    // Copied for the same reason as the events: a listener may remove an execute during the loop.
    const auto executes = event->m_missionExecutes;
    for (auto& execute : executes)
      if (Ref<TriggerExecute> trigger = execute.As<TriggerExecute>()) Measure(trigger);
  }
}
void TriggerRaiseManager::Measure(const Ref<TriggerExecute>& execute) {
  // Only nine tenths of the range count: with a range of 10, a distance of 8 is inside and 9.5 is
  // outside. The height counts too, as the distance is measured in all three dimensions.
  if (glm::distance(playerEntity_->Position(), execute->position) > 0.9f * execute->range) {
    onCustomTriggerOut_.CallEach(execute);
    std::erase(triggerStayMissionList_, execute);
  } else if (!std::ranges::count(triggerStayMissionList_, execute)) {
    // Noted before the report, so the following frames find it in the list and stay silent until
    // the player has left.
    triggerStayMissionList_.push_back(execute);
    if (execute->sparam.empty()) Send(RaiseSpring{.key = execute->simpleKey});
    else onCustomTriggerIn_.CallEach(execute);
  }
}
// Forgets that the player is in the place. If the player is still near, the next Measure treats it
// as a new arrival and reports it again.
void TriggerRaiseManager::OnSpringLeft(const SpringLeft& left) {
  if (Ref<TriggerExecute> execute = FindMissionByRuleID(left.rule, left.step))
    std::erase(triggerStayMissionList_, execute);
}
