#include "services/tasks/task_book.h"

#include <algorithm>

#include "net/net_object_manager.h"

REGISTER(TaskBook);

static constexpr const char *PreparedRecord = "TaskPrepared", *AcceptedRecord = "TaskAccepted", *StepRecord = "TaskRecord", *LoopRecord = "TaskLoop";

// The rows of a record of the player, one after the other.
template <class Use> static void ForRows(const char* record, Use use) {
  Ref<NetObject> player = MainPlayer();
  for (int row = 0; player && row < player->GetRecordRowNum(record); ++row)
    use([&](int column) -> const Variant& { return player->GetRecordValue(record, row, column); });
}

// ---- joining

static void JoinRecords(std::map<int, TaskProInfo>& tasks, int only = 0) {
  auto isMeant = [&](int task) { return only == 0 || task == only; };
  ForRows(PreparedRecord, [&](auto cell) {
    const int task = cell(0).GetInt(), status = cell(2).GetInt();
    if (!isMeant(task)) return;
    TaskProInfo& info = tasks[task];
    info.taskMain.emplace();
    Row<TaskMainCfg> row = ConfigManager::Get<TaskMainCfgLoader>()->GetValue(task);
    if (!row) return;
    auto text = [](int id) { return std::to_string(id); };
    info.taskMain = {task, cell(1).GetInt(), -1, text(row->AcceptScene), text(row->AcceptNPC), text(row->SubmitScene), text(row->SubmitNPC), status};
    info.taskTarget = {task, row->Type, 0, "", "", 0, 0, status};
  });
  ForRows(AcceptedRecord, [&](auto cell) {
    const int task = cell(0).GetInt();
    if (!isMeant(task)) return;
    tasks[task].taskMain = {task, cell(1).GetInt(), cell(2).GetInt(), cell(3).ToString(), cell(4).ToString(), cell(5).ToString(), cell(6).ToString(), cell(7).GetInt()};
  });
  ForRows(StepRecord, [&](auto cell) {
    const int task = cell(0).GetInt();
    auto known = tasks.find(task);
    if (known == tasks.end()) return;
    known->second.taskTarget = {task, cell(1).GetInt(), cell(2).GetInt(), cell(3).ToString(), cell(4).ToString(), cell(5).GetInt(), cell(6).GetInt(), cell(7).GetInt()};
  });
}

std::map<int, TaskProInfo> TaskBook::All() {
  std::map<int, TaskProInfo> tasks;
  JoinRecords(tasks);
  return tasks;
}
std::optional<TaskProInfo> TaskBook::Find(int task) {
  std::map<int, TaskProInfo> tasks;
  if (task > 0) JoinRecords(tasks, task);
  auto found = tasks.find(task);
  return found == tasks.end() ? std::nullopt : std::optional(std::move(found->second));
}

static std::vector<int> TasksOfLine(const char* record, int line) {
  std::vector<int> tasks;
  ForRows(record, [&](auto cell) {
    if (cell(1).GetInt() == line && std::ranges::find(tasks, cell(0).GetInt()) == tasks.end()) tasks.push_back(cell(0).GetInt());
  });
  return tasks;
}
std::vector<int> TaskBook::Accepted(int line) { return TasksOfLine(AcceptedRecord, line); }
std::vector<int> TaskBook::Prepared(int line) { return TasksOfLine(PreparedRecord, line); }

std::optional<TaskLoopInfo> TaskBook::Loop(int line) {
  std::optional<TaskLoopInfo> loop;
  ForRows(LoopRecord, [&](auto cell) {
    auto number = [&](int column) { return cell(column).GetInt(); };
    if (number(1) == line) loop = {number(0), number(2), number(3), number(4), number(5), number(6)};
  });
  return loop;
}

std::optional<TaskMes> TaskBook::MarkOf(int npc) {
  const int here = NetObjectManager::Scene()->ConfigID();
  auto rowOf = [](int task) { return ConfigManager::Get<TaskMainCfgLoader>()->GetValue(task); };
  std::optional<TaskMes> accepted, prepared;
  ForRows(AcceptedRecord, [&](auto cell) {
    const TaskMes task{cell(0).GetInt(), cell(6).GetInt(), cell(5).GetInt(), cell(7).GetInt(), int(bool(accepted))};
    if (task.npcID != npc || task.sceneID != here || !rowOf(task.taskID)) return;
    if (!accepted || accepted->status < task.status) accepted = task;
    else accepted->otherTask = 1;
  });
  ForRows(PreparedRecord, [&](auto cell) {
    Row<TaskMainCfg> task = rowOf(cell(0).GetInt());
    if (!task || task->AcceptNPC != npc) return;
    if (prepared) prepared->otherTask = 1;
    else prepared = TaskMes{task->ID, npc, task->AcceptScene, cell(2).GetInt()};
  });
  return prepared && !(accepted && accepted->status == TaskStatus::Done) ? prepared : accepted;
}

// ---- changes

void TaskBook::OnEnterScene(GameEventTypes, QuickVarList&) {
  player_.EndAll();  // a new one in every scene
  for (const char* record : {PreparedRecord, AcceptedRecord, StepRecord, LoopRecord}) player_.Listen(MainPlayer(), record, {this, &TaskBook::OnRecord});
  listeners_.CallEach({TaskEvent::Filled});
}

void TaskBook::OnRecord(Ref<NetObject> player, const std::string& record, Changes change, int row, int column, const Variant& before) {
  constexpr int StatusColumn = 7;
  auto removed = change == Changes::RemoveRow ? before.GetObject<Box<RecordRow>>() : nullptr;
  auto cell = [&](size_t at) {
    if (change != Changes::RemoveRow) return row < 0 ? 0 : player->GetRecordValue(record, row, int(at)).GetInt();
    return removed && at < removed->value.size() ? removed->value[at].GetInt() : 0;
  };
  const bool isStep = record == StepRecord, isAccepted = record == AcceptedRecord;
  auto event = [&] {
    if (record == LoopRecord) return TaskEvent::Loop;
    if (change == Changes::AddRow) return isStep ? TaskEvent::StepBegun : isAccepted ? TaskEvent::Accepted : TaskEvent::Prepared;
    if (change == Changes::RemoveRow) return isStep ? TaskEvent::StepEnded : isAccepted ? TaskEvent::Ended : TaskEvent::Unprepared;
    if (change != Changes::SetValue) return TaskEvent::Cleared;
    const bool isReached = isAccepted && column == StatusColumn && cell(StatusColumn) == TaskStatus::Done;
    return isStep ? TaskEvent::StepChanged : isReached ? TaskEvent::Reached : TaskEvent::Changed;
  };
  listeners_.CallEach({event(), cell(0), isStep ? 0 : cell(1)});
}
