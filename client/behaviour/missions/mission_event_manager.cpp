#include "behaviour/missions/mission_event_manager.h"

#include "entity/players/player_entity.h"
#include "net/network_manager.h"
#include "records/events.h"
#include "records/scenes.h"

REGISTER(MissionEventManager);

static constexpr const char *EventRecord = "event_record_rec", *EventPush = "event_push_rec";         // of the player
static constexpr const char *SceneEvent = "scene_event_rec", *SceneCommand = "scene_command_rec";     // of the scene
enum EventRecordColumn { RecordRule, RecordExe, RecordCommand, RecordRest };
enum SceneEventColumn { EventRule = 0, EventSchedule = 2 };
enum SceneCommandColumn { CommandCode = 0, CommandExe = 2, CommandRest, CommandRule };

static int Cell(const Ref<NetObject>& object, const char* record, int row, int column) {
  return object->GetRecordValue(record, row, column).GetInt();
}
static int Cell(const Variant& removedRow, int column) {
  auto row = removedRow.GetObject<Box<RecordRow>>();
  return row && size_t(column) < row->value.size() ? row->value[size_t(column)].GetInt() : 0;
}

// ---- the life of a scene

void MissionEventManager::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::EnterScene, {this, &MissionEventManager::LoadManager});
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &MissionEventManager::ExitScene});
  PooledList none;
  if (EntityManager::MainPlayer()) LoadManager(GameEventTypes::EnterScene, none);  // made in the middle of one
}

void MissionEventManager::LoadManager(GameEventTypes, QuickVarList&) {
  m_currentScene_ = NetObjectManager::Scene();
  m_player_ = MainPlayer();
  records_ = std::make_unique<Subscriptions>();
  for (auto record : {SceneEvent, SceneCommand})
    records_->Listen(m_currentScene_, record, {this, &MissionEventManager::OnSceneRecord});
  if (!m_player_) return;
  for (auto record : {EventRecord, EventPush})
    records_->Listen(m_player_, record, {this, &MissionEventManager::OnPlayerRecord});
  auto each = [&](const char* record) {
    for (int row = 0; row < m_player_->GetRecordRowNum(record); ++row)
      OnPlayerRecord(m_player_, record, Change::AddRow, row, -1, {});
  };
  each(EventRecord);
  each(EventPush);
  m_playerEntity_ = EntityManager::MainPlayer();
}

void MissionEventManager::ExitScene(GameEventTypes, QuickVarList&) {
  ClearMissions();
  records_ = nullptr;
  m_player_ = nullptr;
  m_currentScene_ = nullptr;
  m_playerEntity_ = nullptr;
  m_takeEventList_.clear();
  m_triggerStayMissionList_.clear();
  m_groupMainEventID_ = 0;
}

// ---- its missions

Ref<MissionEvent> MissionEventManager::FindMissionByRuleID(int rule) {
  for (auto& mission : Instance()->missions_) if (mission->m_ruleID() == rule) return mission;
  return nullptr;
}
Ref<MissionExecute> MissionEventManager::FindMissionExecute(int rule, int exe) {
  Ref<MissionEvent> mission = FindMissionByRuleID(rule);
  return mission ? mission->FindExecute(exe) : nullptr;
}

void MissionEventManager::RegisterMissionChanged(OnMissionInfoChanged callback) {
  Ref<MissionEventManager> self = Instance();
  self->missionChanged_.Add(std::move(callback));
  for (auto& mission : std::vector(self->missions_))
    self->Tell(MissionEventChangedType::AddMission, mission->m_ruleID());
}
void MissionEventManager::Tell(MissionEventChangedType change, int rule) {
  Ref<MissionEvent> mission = FindMissionByRuleID(rule);
  if (mission || change == MissionEventChangedType::RemoveMission) missionChanged_.CallEach(change, rule, mission);
}

template <class Kind>
Ref<Kind> MissionEventManager::Add(int rule, int exe, int command, int rest) {
  Ref<MissionEvent> held = FindMissionByRuleID(rule);
  Ref<Kind> known = held ? held.As<Kind>() : nullptr, mission = known ? known : New<Kind>(rule);
  Ref<MissionExecute> execute = New<MissionExecute>(exe, command, rest, *mission);
  if (Ref<TakeEventParam> joins = execute->IsTakeJoinEvent()) {
    m_takeEventList_.push_back({rule, execute});
    ReadSceneProgressThenAdd(joins->ruleID);
    return nullptr;
  }
  if (held && !known) return nullptr;  // of the other kind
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
  added->m_curSchedule = schedule;
  Tell(MissionEventChangedType::AddMission, rule);
}

void MissionEventManager::ReadSceneProgressThenAdd(int rule) {
  if (!m_currentScene_) return;
  Ref<RuleCfg> event = FindRule(rule);
  const int host = event ? ParseInt(event->GetProp("HostType")) : 0;
  const bool isShared =
      host >= int(EVENT_HOST_TYPE::EVENT_HOST_SCENE) && host <= int(EVENT_HOST_TYPE::EVENT_HOST_GROUP);
  for (int i = 0; isShared && i < m_currentScene_->GetRecordRowNum(SceneEvent); ++i) {
    if (Cell(m_currentScene_, SceneEvent, i, EventRule) != rule) continue;
    const int schedule = Cell(m_currentScene_, SceneEvent, i, EventSchedule);
    for (int k = 0; k < m_currentScene_->GetRecordRowNum(SceneCommand); ++k) {
      auto cell = [&](int column) { return Cell(m_currentScene_, SceneCommand, k, column); };
      if (cell(CommandRule) == rule)
        AddMissionEvent(rule, cell(CommandExe), cell(CommandCode), cell(CommandRest), schedule);
    }
  }
  Tell(MissionEventChangedType::ChangeMission, rule);
}

void MissionEventManager::Forget(int rule) {
  std::erase_if(missions_, [&](auto& mission) { return mission->m_ruleID() == rule; });
  if (m_groupMainEventID_ == rule) m_groupMainEventID_ = 0;
  Tell(MissionEventChangedType::RemoveMission, rule);
}
bool MissionEventManager::RemoveMissionExecute(int rule, int exe) {
  if (IsCompleteTakeEventExecute(rule, exe)) return true;
  Ref<MissionEvent> mission = FindMissionByRuleID(rule);
  if (!mission || !mission->RemoveExecute(exe)) return false;
  Forget(rule);
  return true;
}
bool MissionEventManager::IsCompleteTakeEventExecute(int rule, int exe) {
  auto joined = std::ranges::find_if(
      m_takeEventList_, [&](auto& each) { return each.rule == rule && each.execute->m_exeID() == exe; });
  if (joined == m_takeEventList_.end()) return false;
  const int other = joined->execute->IsTakeJoinEvent()->ruleID;
  m_takeEventList_.erase(joined);
  RemoveMissionEvent(other);
  return true;
}
bool MissionEventManager::RemoveMissionEvent(int rule) {
  Ref<MissionEvent> mission = FindMissionByRuleID(rule);
  if (!mission) return false;
  mission->MissionComplete();
  Forget(rule);
  return true;
}
void MissionEventManager::ClearMissions() {
  for (auto& mission : std::exchange(missions_, {})) Tell(MissionEventChangedType::RemoveMission, mission->m_ruleID());
}

// ---- as the server changes its records

void MissionEventManager::OnPlayerRecord(
    Ref<NetObject>, const std::string& record, Change change, int row, int column, const Variant& before) {
  auto cell = [&](int at) { return Cell(m_player_, record.c_str(), row, at); };
  const bool isPush = record == EventPush;
  if (change == Change::AddRow) {
    if (isPush) {
      ReadSceneProgressThenAdd(cell(0));
    } else {
      AddMissionEvent(cell(RecordRule), cell(RecordExe), cell(RecordCommand), cell(RecordRest));
    }
  }
  if (change == Change::RemoveRow) {
    if (isPush) {
      RemoveMissionEvent(Cell(before, 0));
    } else {
      RemoveMissionExecute(Cell(before, RecordRule), Cell(before, RecordExe));
    }
  }
  if (change == Change::SetValue && !isPush) OnEventRecordRecValueChange(row, column, before);
}

// One execute may follow another in the same row.
void MissionEventManager::OnEventRecordRecValueChange(int row, int column, const Variant& before) {
  auto cell = [&](int at) { return Cell(m_player_, EventRecord, row, at); };
  const int rule = cell(RecordRule), exe = column == RecordExe ? before.GetInt() : cell(RecordExe);
  if (IsCompleteTakeEventExecute(rule, exe)) return;
  Ref<MissionEvent> mission = FindMissionByRuleID(rule);
  Ref<MissionExecute> execute = mission && mission.As<NormalMissionEvent>() ? mission->FindExecute(exe) : nullptr;
  if (!execute) return;
  execute->m_exeID(cell(RecordExe));
  execute->m_cmdID = cell(RecordCommand);
  execute->m_restCount = cell(RecordRest);
  Tell(MissionEventChangedType::ChangeMission, rule);
}

void MissionEventManager::OnSceneRecord(
    Ref<NetObject>, const std::string& record, Change change, int row, int column, const Variant& before) {
  auto cell = [&](int at) { return Cell(m_currentScene_, record.c_str(), row, at); };
  if (record == SceneEvent) {
    Ref<MissionEvent> mission =
        change == Change::SetValue && column == EventSchedule ? FindMissionByRuleID(cell(EventRule)) : nullptr;
    Ref<PushMissionEvent> pushed = mission ? mission.As<PushMissionEvent>() : nullptr;
    if (!pushed) return;
    pushed->m_curSchedule = cell(EventSchedule);
    return Tell(MissionEventChangedType::ChangeMission, pushed->m_ruleID());
  }
  if (change == Change::RemoveRow) RemoveMissionExecute(Cell(before, CommandRule), Cell(before, CommandExe));
  if (change != Change::SetValue) return;
  if (Ref<MissionExecute> execute = FindMissionExecute(cell(CommandRule), cell(CommandExe))) {
    execute->m_restCount = cell(CommandRest);
    Tell(MissionEventChangedType::ChangeMission, cell(CommandRule));
  }
}

// ---- the player's way

void MissionEventManager::Raise(Raised& callbacks, int rule, int exe, int64_t trigger) {
  if (Ref<MissionExecute> execute = FindMissionExecute(rule, exe)) callbacks.CallEach(execute, nullptr, trigger);
}

void MissionEventManager::OnUpdate() {
  if (!m_playerEntity_) return;
  for (auto& mission : std::vector(missions_))  // callbacks may change them
    for (auto& execute : std::vector(mission->m_missionExecutes)) ExecuteUpdate(*mission, execute);
  CheckGroupMission();
}

void MissionEventManager::Gather(const Ref<MissionExecute>& execute, const CollectEventParam& what) {
  auto tell = [&](Vec3 place, float range, const Ref<BaseEntity>& npc) {
    const bool isThere = glm::distance(place, m_playerEntity_->Position()) <= range;
    (isThere ? collectIn_ : collectOut_).CallEach(execute, npc, 0);
  };
  if (what.configID == 0) return tell(what.position, what.range, nullptr);
  float range = what.range;
  for (auto& npc : EntityManager::FindEntitiesByConfigID(what.configID)) {
    if (range == 0) range = npc->netObject->GetPropFloat("Range");
    tell(npc->Position(), range, npc);
  }
}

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
  Ref<BaseEntity> npc =
      meetsSomebody ? EntityManager::FindEntityByConfigID(ParseInt(element.GetProp("config"))) : nullptr;
  if (meetsSomebody && !npc) return;

  const Vec3 place = npc ? npc->Position() : Vec3(number("x"), number("y"), number("z"));
  if (glm::distance(place, m_playerEntity_->Position()) > 0.9f * number("range")) {
    std::erase(m_triggerStayMissionList_, execute);
    return;
  }
  if (std::ranges::count(m_triggerStayMissionList_, execute)) return;
  m_triggerStayMissionList_.push_back(execute);
  if (name == "op_spring_dialog" || name == "op_spring_npc_dialog") dialogs_.CallEach(execute, npc, 0);
  else if (npc) Send(RaiseEvent{.event = mission.m_ruleID(), .step = execute->m_exeID(), .who = npc->ID()});
  else Send(RaiseEvent{.event = mission.m_ruleID(), .step = execute->m_exeID()});
}

// The main event of a group is there for all who belong to it.
void MissionEventManager::CheckGroupMission() {
  if (!m_player_ || !m_currentScene_ || m_groupMainEventID_ != 0) return;
  int event = m_currentScene_->GetPropInt("EventID");
  const int group = m_player_->GetPropInt("GroupID");
  for (int row = 0; event == 0 && group != 0 && row < m_currentScene_->GetRecordRowNum("group_info_rec"); ++row)
    if (Cell(m_currentScene_, "group_info_rec", row, 0) == group)
      event = Cell(m_currentScene_, "group_info_rec", row, 3);
  if (event == 0) return;
  m_groupMainEventID_ = event;
  ReadSceneProgressThenAdd(event);
}
