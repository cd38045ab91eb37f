/*
 * Joins the player's records of prepared tasks, accepted tasks and steps into one TaskProInfo per
 * task, and turns changes of the records into events for listeners. Queries read the records
 * afresh each time. Only the last known step of each task is kept, in steps_, to fill in when its
 * row is missing. JoinRecords writes that memory, OnRecord drops what has ended, and a new scene
 * clears it.
 */
#include "services/tasks/task_book.h"

#include <algorithm>

#include "net/net_object_manager.h"
#include "records/tasks.h"

REGISTER(TaskBook);

// ---- joining the records

void TaskBook::JoinRecords(std::map<int, TaskProInfo>& tasks, int only) {
  auto isMeant = [&](int task) { return only == 0 || task == only; };
  auto text = [](int id) { return std::to_string(id); };
  for (const PreparedTasks& its : PreparedTasks::Of(MainPlayer())) {
    if (!isMeant(its.task)) continue;
    TaskProInfo& info = tasks[its.task];
    // Makes the task known even if it has no table row; its fields then keep their defaults.
    info.taskMain.emplace();
    Row<TaskMainCfg> row = FindTask(its.task);
    if (!row) continue;
    info.taskMain = {its.task, its.line, -1, text(row->AcceptScene), text(row->AcceptNPC), text(row->SubmitScene),
        text(row->SubmitNPC), its.status};
    info.taskTarget = {its.task, row->Type, 0, "", "", 0, 0, its.status};
  }
  // Comes after the prepared tasks, so that for a task in both records the accepted data wins.
  for (const AcceptedTasks& its : AcceptedTasks::Of(MainPlayer()))
    if (isMeant(its.task))
      tasks[its.task].taskMain = {its.task, its.line, its.server, text(its.acceptScene), text(its.acceptNpc),
          text(its.submitScene), text(its.submitNpc), its.status};
  // Replaces the target made up from the table above. Steps of tasks that were not collected
  // before are dropped, and if a task has several rows, the last one stays.
  for (const TaskSteps& step : TaskSteps::Of(MainPlayer()))
    if (auto known = tasks.find(step.task); known != tasks.end())
      known->second.taskTarget = {
          step.task, step.step, step.type, step.target, step.scene, step.count, step.required, step.status};
  for (auto& [task, info] : tasks) {
    // If step 2 was seen and its row is gone, a task that got no target above still shows step 2.
    if (info.taskTarget) steps_[task] = *info.taskTarget;
    else if (auto last = steps_.find(task); last != steps_.end()) info.taskTarget = last->second;
  }
}

std::map<int, TaskProInfo> TaskBook::All() {
  std::map<int, TaskProInfo> tasks;
  Instance()->JoinRecords(tasks);
  return tasks;
}
std::optional<TaskProInfo> TaskBook::Find(int task) {
  std::map<int, TaskProInfo> tasks;
  if (task > 0) Instance()->JoinRecords(tasks, task);
  auto found = tasks.find(task);
  return found == tasks.end() ? std::nullopt : std::optional(std::move(found->second));
}

// Keeps the record's order and lists a task once, even if it has several rows.
template <class Record>
static std::vector<int> TasksOfLine(int line) {
  std::vector<int> tasks;
  for (const Record& its : Record::Of(MainPlayer()))
    if (its.line == line && std::ranges::find(tasks, its.task) == tasks.end()) tasks.push_back(its.task);
  return tasks;
}
std::vector<int> TaskBook::Accepted(int line) { return TasksOfLine<AcceptedTasks>(line); }
std::vector<int> TaskBook::Prepared(int line) { return TasksOfLine<PreparedTasks>(line); }

std::optional<TaskLoopInfo> TaskBook::Loop(int line) {
  std::optional<TaskLoopInfo> last;
  for (const TaskLoops& its : TaskLoops::Of(MainPlayer()))
    if (its.line == line) last = TaskLoopInfo{its.task, its.coins, its.loop, its.loops, its.status, its.extraStatus};
  return last;
}

bool TaskBook::HasPurse(TaskLineType line) {
  const auto loop = Loop(int(line));
  return loop && loop->taskID > 0 && loop->loopStatus == 1 && loop->extraStatus != 1;
}

// ---- following changes

void TaskBook::OnEnterScene(GameEventTypes, QuickVarList&) {
  player_.EndAll();  // each scene has a new player object
  steps_.clear();
  for (const char* record : {PreparedTasks::Record, AcceptedTasks::Record, TaskSteps::Record, TaskLoops::Record})
    player_.Listen(MainPlayer(), record, {this, &TaskBook::OnRecord});
  // Comes after steps_ is cleared, so listeners that query at once don't get steps from the scene
  // before.
  listeners_.CallPresent({TaskEvent::Filled});
}

void TaskBook::OnRecord(
    Ref<NetObject> player, const std::string& record, Changes change, int row, int column, const Variant& before) {
  const int status = AcceptedTasks::Column(&AcceptedTasks::status);
  // The cells of a removed row can't be read from the record any more; `before` carries them.
  auto removed = change == Changes::RemoveRow ? before.GetObject<Box<RecordRow>>() : nullptr;
  auto cell = [&](size_t at) {
    // Changes without a row, such as clearing the record, report 0.
    if (change != Changes::RemoveRow) return row < 0 ? 0 : player->GetRecordValue(record, row, int(at)).GetInt();
    return removed && at < removed->value.size() ? removed->value[at].GetInt() : 0;
  };
  const bool isStep = record == TaskSteps::Record, isAccepted = record == AcceptedTasks::Record;
  auto event = [&] {
    // Loop rows have one event for whatever happens to them, so this comes before the kinds of
    // change.
    if (record == TaskLoops::Record) return TaskEvent::Loop;
    if (change == Changes::AddRow)
      return isStep ? TaskEvent::StepBegun : isAccepted ? TaskEvent::Accepted : TaskEvent::Prepared;
    if (change == Changes::RemoveRow)
      return isStep ? TaskEvent::StepEnded : isAccepted ? TaskEvent::Ended : TaskEvent::Unprepared;
    if (change != Changes::SetValue) return TaskEvent::Cleared;
    // Only the change of the status cell itself to Done counts as reached. If another cell changes
    // while the task is done, that is an ordinary change, so listeners don't hear of the same
    // success twice.
    const bool isReached = isAccepted && column == status && cell(size_t(status)) == TaskStatus::Done;
    return isStep ? TaskEvent::StepChanged : isReached ? TaskEvent::Reached : TaskEvent::Changed;
  };
  const TaskChange now{event(), cell(0), isStep ? 0 : cell(1)};
  // Has to come before the listeners are called, because they may look the task up at once. A task
  // accepted again later mustn't start with the last step of its earlier run.
  if (now.what == TaskEvent::Ended) steps_.erase(now.task);
  if (now.what == TaskEvent::Cleared && isAccepted) steps_.clear();
  listeners_.CallPresent(now);
}
