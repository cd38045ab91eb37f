/*
 * Turns the server's records of the player and the scene into missions, and tells listeners about
 * their changes. LoadManager subscribes on entering a scene and reads the rows already there;
 * after that the record handlers keep missions_ current until ExitScene drops everything. Steps
 * from the player's own record make a NormalMissionEvent and steps from the scene's record a
 * PushMissionEvent, and a rule has at most one mission of either kind. In each frame OnUpdate
 * compares the player's position with the places of the steps and raises callbacks or reports to
 * the server.
 */
#include "behaviour/missions/mission_event_manager.h"

#include "entity/players/player_entity.h"
#include "net/network_manager.h"
#include "records/events.h"
#include "records/scenes.h"

REGISTER(MissionEventManager);

// ---- entering and leaving a scene

void MissionEventManager::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::EnterScene, {this, &MissionEventManager::LoadManager});
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &MissionEventManager::ExitScene});
  PooledList none;
  // This manager can be made while the player is in a scene.
  if (EntityManager::MainPlayer()) LoadManager(GameEventTypes::EnterScene, none);
}

void MissionEventManager::LoadManager(GameEventTypes, QuickVarList&) {
  // Set before any rows are read, because ReadSceneProgressThenAdd does nothing without a scene.
  currentScene_ = NetObjectManager::Scene();
  player_ = MainPlayer();
  records_ = std::make_unique<Subscriptions>();
  records_->Listen<SceneEvents>(currentScene_, {this, &MissionEventManager::OnSceneEvent});
  records_->Listen<EventSteps>(currentScene_, {this, &MissionEventManager::OnEventStep});
  if (!player_) return;
  records_->Listen<OwnSteps>(player_, {this, &MissionEventManager::OnOwnStep});
  records_->Listen<ToldEvents>(player_, {this, &MissionEventManager::OnToldEvent});
  for (const OwnSteps& step : OwnSteps::Of(player_)) AddMissionEvent(step.rule, step.execute, step.command, step.left);
  for (const ToldEvents& event : ToldEvents::Of(player_)) ReadSceneProgressThenAdd(event.rule);
  playerEntity_ = EntityManager::MainPlayer();
}

void MissionEventManager::ExitScene(GameEventTypes, QuickVarList&) {
  ClearMissions();
  records_ = nullptr;
  player_ = nullptr;
  currentScene_ = nullptr;
  // OnUpdate rests while this is empty.
  playerEntity_ = nullptr;
  takeEventList_.clear();
  triggerStayMissionList_.clear();
  groupMainEventID_ = 0;
}

// ---- events

Ref<MissionEvent> MissionEventManager::FindMissionByRuleID(int rule) {
  for (auto& mission : Instance()->missions_)
    if (mission->m_ruleID() == rule) return mission;
  return nullptr;
}
Ref<MissionExecute> MissionEventManager::FindMissionExecute(int rule, int exe) {
  Ref<MissionEvent> mission = FindMissionByRuleID(rule);
  return mission ? mission->FindExecute(exe) : nullptr;
}

void MissionEventManager::RegisterMissionChanged(OnMissionInfoChanged callback) {
  Ref<MissionEventManager> self = Instance();
  self->missionChanged_.Add(std::move(callback));
  // Runs over a copy, since callbacks may change missions_. Tell looks each rule up again, so a
  // mission removed meanwhile is not announced.
  for (auto& mission : std::vector(self->missions_))
    self->Tell(MissionEventChangedType::AddMission, mission->m_ruleID());
}
// A change to a rule without a mission is dropped, so callers need not check first. Only a removal
// is told without one.
void MissionEventManager::Tell(MissionEventChangedType change, int rule) {
  Ref<MissionEvent> mission = FindMissionByRuleID(rule);
  if (mission || change == MissionEventChangedType::RemoveMission) missionChanged_.CallEach(change, rule, mission);
}

// Adds the step to the mission of its rule, or to a new one. Returns the mission only if it is
// new, so that the callers announce it once; further steps, joining steps and a rule held as the
// other kind return none.
template <class Kind>
Ref<Kind> MissionEventManager::Add(int rule, int exe, int command, int rest) {
  Ref<MissionEvent> held = FindMissionByRuleID(rule);
  Ref<Kind> known = held ? held.As<Kind>() : nullptr, mission = known ? known : New<Kind>(rule);
  Ref<MissionExecute> execute = New<MissionExecute>(exe, command, rest, *mission);
  // A joining step is not put into its own mission but remembered apart. If step 3 of rule 10
  // joins rule 20, the list gets rule 10 with step 3, and event 20 is read from the scene. When
  // step 3 goes, event 20 goes with it.
  if (Ref<TakeEventParam> joins = execute->IsTakeJoinEvent()) {
    takeEventList_.push_back({rule, execute});
    ReadSceneProgressThenAdd(joins->ruleID);
    return nullptr;
  }
  if (held && !known) return nullptr;  // the mission is of the other kind
  mission->AddExecute(execute);
  if (known) return nullptr;
  missions_.push_back(mission);
  return mission;
}
void MissionEventManager::AddMissionEvent(int rule, int exe, int command, int rest) {
  if (Add<NormalMissionEvent>(rule, exe, command, rest)) Tell(MissionEventChangedType::AddMission, rule);
}
void MissionEventManager::AddMissionEvent(int rule, int exe, int command, int rest, int schedule) {
  Ref<PushMissionEvent> added = Add<PushMissionEvent>(rule, exe, command, rest);
  if (!added) return;
  // Comes before Tell, because listeners read the progress during the call.
  added->m_curSchedule = schedule;
  Tell(MissionEventChangedType::AddMission, rule);
}

// Adds the steps of an event that the scene keeps, if the rule has a shared host and the scene has
// a row for it. Ordinary steps that are already known are not added twice, so a rule may be read
// again.
void MissionEventManager::ReadSceneProgressThenAdd(int rule) {
  if (!currentScene_) return;
  Ref<RuleCfg> event = FindRule(rule);
  const int host = event ? event->Int("HostType") : 0;
  // These are the host types 1 to 4. Type 0 is the player's own event, and an unknown rule counts
  // as 0 too.
  const bool isShared =
      host >= int(EVENT_HOST_TYPE::EVENT_HOST_SCENE) && host <= int(EVENT_HOST_TYPE::EVENT_HOST_GROUP);
  if (const auto shared = SceneEvents::Find(currentScene_, rule); isShared && shared)
    for (const EventSteps& step : EventSteps::Of(currentScene_))
      if (step.rule == rule) AddMissionEvent(rule, step.execute, step.command, step.left, shared->schedule);
  Tell(MissionEventChangedType::ChangeMission, rule);
}

// The mission leaves the list before Tell, so listeners get an empty one. Clearing
// groupMainEventID_ lets CheckGroupMission look for a main event again.
void MissionEventManager::Forget(int rule) {
  std::erase_if(missions_, [&](auto& mission) { return mission->m_ruleID() == rule; });
  if (groupMainEventID_ == rule) groupMainEventID_ = 0;
  Tell(MissionEventChangedType::RemoveMission, rule);
}
// Joining steps are tried first, because no mission holds them. False can also mean that the step
// was removed while others of the event are unfinished.
bool MissionEventManager::RemoveMissionExecute(int rule, int exe) {
  if (IsCompleteTakeEventExecute(rule, exe)) return true;
  Ref<MissionEvent> mission = FindMissionByRuleID(rule);
  if (!mission || !mission->RemoveExecute(exe)) return false;
  Forget(rule);
  return true;
}
bool MissionEventManager::IsCompleteTakeEventExecute(int rule, int exe) {
  auto joined = std::ranges::find_if(
      takeEventList_, [&](auto& each) { return each.rule == rule && each.execute->m_exeID() == exe; });
  if (joined == takeEventList_.end()) return false;
  // Read before the erase, which makes joined invalid. The entry goes before the event does,
  // because the removal runs callbacks. Only steps with join parameters enter this list, so there
  // is always a rule to read.
  const int other = joined->execute->IsTakeJoinEvent()->ruleID;
  takeEventList_.erase(joined);
  RemoveMissionEvent(other);
  return true;
}
bool MissionEventManager::RemoveMissionEvent(int rule) {
  Ref<MissionEvent> mission = FindMissionByRuleID(rule);
  if (!mission) return false;
  // The steps are completed while the mission can still be found by its rule; Forget then takes it
  // out.
  mission->MissionComplete();
  Forget(rule);
  return true;
}
// Unlike RemoveMissionEvent this does not complete the steps, so their listeners are not told of a
// success when the player just leaves the scene.
void MissionEventManager::ClearMissions() {
  for (auto& mission : std::exchange(missions_, {})) Tell(MissionEventChangedType::RemoveMission, mission->m_ruleID());
}

// ---- changes of the server's records

void MissionEventManager::OnToldEvent(
    Ref<NetObject>, const std::string&, Change change, int row, int, const Variant& before) {
  if (change == Change::AddRow) ReadSceneProgressThenAdd(ToldEvents::Of(player_)[row].rule);
  // A removed row can no longer be read from the record, only from its former values.
  if (change == Change::RemoveRow) RemoveMissionEvent(ToldEvents::Removed(before).rule);
}

// The row of a step may change to the next step.
void MissionEventManager::OnOwnStep(
    Ref<NetObject>, const std::string&, Change change, int row, int column, const Variant& before) {
  const OwnSteps step = change == Change::RemoveRow ? OwnSteps::Removed(before) : OwnSteps::Of(player_)[row];
  if (change == Change::AddRow) AddMissionEvent(step.rule, step.execute, step.command, step.left);
  if (change == Change::RemoveRow) RemoveMissionExecute(step.rule, step.execute);
  if (change != Change::SetValue) return;
  // The step is still known here by its old number. If the row goes from step 3 to step 4, before
  // holds 3, and that is the one to find and change. For other columns the number in the row is
  // current.
  const int exe = column == OwnSteps::Column(&OwnSteps::execute) ? before.GetInt() : step.execute;
  if (IsCompleteTakeEventExecute(step.rule, exe)) return;
  Ref<MissionEvent> mission = FindMissionByRuleID(step.rule);
  Ref<MissionExecute> execute = mission && mission.As<NormalMissionEvent>() ? mission->FindExecute(exe) : nullptr;
  if (!execute) return;
  // The player may already be at the place of the next step.
  if (exe != step.execute) std::erase(triggerStayMissionList_, execute);
  execute->m_exeID(step.execute);
  execute->m_cmdID = step.command;
  execute->m_restCount = step.left;
  Tell(MissionEventChangedType::ChangeMission, step.rule);
}

void MissionEventManager::OnSceneEvent(
    Ref<NetObject>, const std::string&, Change change, int row, int column, const Variant&) {
  // Only progress matters here. A new scene event is not added, since events come in through the
  // player's records, a joining step or the main event of the group.
  if (change != Change::SetValue || column != SceneEvents::Column(&SceneEvents::schedule)) return;
  const SceneEvents event = SceneEvents::Of(currentScene_)[row];
  Ref<MissionEvent> mission = FindMissionByRuleID(event.rule);
  Ref<PushMissionEvent> pushed = mission ? mission.As<PushMissionEvent>() : nullptr;
  if (!pushed) return;
  pushed->m_curSchedule = event.schedule;
  Tell(MissionEventChangedType::ChangeMission, event.rule);
}
// The scene also has steps of events that the player has no part in. The lookups by rule find
// nothing for them, and they are passed over.
void MissionEventManager::OnEventStep(
    Ref<NetObject>, const std::string&, Change change, int row, int, const Variant& before) {
  if (change == Change::RemoveRow) {
    const EventSteps removed = EventSteps::Removed(before);
    RemoveMissionExecute(removed.rule, removed.execute);
  }
  if (change != Change::SetValue) return;
  const EventSteps step = EventSteps::Of(currentScene_)[row];
  if (Ref<MissionExecute> execute = FindMissionExecute(step.rule, step.execute)) {
    execute->m_restCount = step.left;
    Tell(MissionEventChangedType::ChangeMission, step.rule);
  }
}

// ---- the player's position

void MissionEventManager::Raise(Raised& callbacks, int rule, int exe, int64_t trigger) {
  // The person is left empty and the key of the trigger is passed instead. A trigger for a step
  // that is not running is ignored.
  if (Ref<MissionExecute> execute = FindMissionExecute(rule, exe)) callbacks.CallEach(execute, nullptr, trigger);
}

void MissionEventManager::OnUpdate() {
  if (!playerEntity_) return;
  for (auto& mission : std::vector(missions_))  // copies, because callbacks may change the lists
    for (auto& execute : std::vector(mission->m_missionExecutes)) ExecuteUpdate(*mission, execute);
  CheckGroupMission();
}

// Raises in or out for each object separately: with one object near and another far away, the same
// step raises both in one frame. With a range of 0, the first object found that has a range sets
// it for those after it.
void MissionEventManager::Gather(const Ref<MissionExecute>& execute, const CollectEventParam& what) {
  auto tell = [&](Vec3 place, float range, const Ref<BaseEntity>& npc) {
    const bool isThere = glm::distance(place, playerEntity_->Position()) <= range;
    (isThere ? collectIn_ : collectOut_).CallEach(execute, npc, 0);
  };
  if (what.configID == 0) return tell(what.position, what.range, nullptr);
  float range = what.range;
  for (auto& npc : EntityManager::FindEntitiesByConfigID(what.configID)) {
    if (range == 0) range = npc->netObject->Get(prop::Range);
    tell(npc->Position(), range, npc);
  }
}

// Decides by the node what to watch. Gathering and plain places count only for the player's own
// events, while steps that need a person count for any host. Gathering comes first, because its
// node names also start with "op_spring".
void MissionEventManager::ExecuteUpdate(const MissionEvent& mission, const Ref<MissionExecute>& execute) {
  const bool isOwn = mission.GetHostType() == EVENT_HOST_TYPE::EVENT_HOST_PLAYER;
  if (Ref<CollectEventParam> what = execute->IsCollectEvent()) {
    if (isOwn) Gather(execute, *what);
    return;
  }
  if (!execute->m_exeElement) return;
  const RuleCfg& element = *execute->m_exeElement;
  const std::string& name = element.NodeName;
  auto number = [&](std::string_view attribute) { return float(ParseDouble(element.GetProp(attribute))); };
  const bool meetsSomebody = name.starts_with("op_spring_npc");
  if (!meetsSomebody && !(name.starts_with("op_spring") && isOwn)) return;
  Ref<BaseEntity> npc = meetsSomebody ? EntityManager::FindEntityByConfigID(element.Int("config")) : nullptr;
  if (meetsSomebody && !npc) return;

  const Vec3 place = npc ? npc->Position() : Vec3(number("x"), number("y"), number("z"));
  // With a range of 10 the player must come within 9. Stepping out removes the step from the list,
  // so the next arrival raises it again.
  if (glm::distance(place, playerEntity_->Position()) > 0.9f * number("range")) {
    std::erase(triggerStayMissionList_, execute);
    return;
  }
  if (std::ranges::count(triggerStayMissionList_, execute)) return;
  // This runs in each frame, so the entry keeps one arrival from being raised or sent again while
  // the player stays.
  triggerStayMissionList_.push_back(execute);
  // Dialogs are left to the listeners in the client; the other steps are reported to the server.
  if (name == "op_spring_dialog" || name == "op_spring_npc_dialog") dialogs_.CallEach(execute, npc, 0);
  else if (npc) Send(RaiseEvent{.event = mission.m_ruleID(), .step = execute->m_exeID(), .who = npc->ID()});
  else Send(RaiseEvent{.event = mission.m_ruleID(), .step = execute->m_exeID()});
}

// The main event of a group counts for all its members.
void MissionEventManager::CheckGroupMission() {
  // Tried in each frame until an event is found, as the scene or the group may get one later.
  if (!player_ || !currentScene_ || groupMainEventID_ != 0) return;
  int event = currentScene_->Get(prop::EventID);
  const int group = player_->Get(prop::GroupID);
  if (event == 0 && group != 0) event = SceneGroups::Find(currentScene_, group)->rule;
  if (event == 0) return;
  // Remembered even if the scene has no steps for it, which ends the search until Forget clears it
  // or the player leaves the scene.
  groupMainEventID_ = event;
  ReadSceneProgressThenAdd(event);
}
