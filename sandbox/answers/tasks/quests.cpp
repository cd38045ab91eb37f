#include "sandbox/answers/tasks/quests.h"

#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/fights.h"
#include "tables/guides.h"

namespace sandbox {
namespace {
constexpr int StatusColumn = 7, CountColumn = 5, RequiredColumn = 6;

const auto& AllTasks() { return ConfigManager::Get<TaskMainCfgLoader>()->GetData(); }
Row<TaskMainCfg> RowOf(int task) { return ConfigManager::Get<TaskMainCfgLoader>()->GetValue(task); }
bool NobodyGives(const TaskMainCfg& task) { return task.AcceptNPC == 0; }
void RemoveTask(Records record, int task) { record.Remove(record.Find(0, task)); }
}  // namespace

constexpr float Reach = 12;  // players are a step further than the server knows
bool StandsNear(const Player& p, int config) {
  Ref<Scene> here = p.scene.Get();
  return here && std::ranges::any_of(here->Objects(), [&](auto& who) { return who->configId == config && glm::distance(who->at, p.at) <= Reach; });
}

bool Quests::IsDone(int task) const {
  Records accepted = p.Record("TaskAccepted");
  return accepted.Get(accepted.Find(0, task), StatusColumn).GetInt() == QuestStatus::Done;
}

// Whoever has just come looks around and takes his first steps: that is the first part of the tutorial.
static bool HasJustCome(const Player& p) {
  const auto& guides = ConfigManager::Get<GuideMainCfgLoader>()->GetData();
  return !guides.empty() && p.Int("GuideID") == guides.front().key;
}

void Quests::Offer() {
  if (HasJustCome(p)) return;
  if (p.scene && p.scene->row.IsVisited()) return;  // what comes next waits for him outside
  Records prepared = p.Record("TaskPrepared");
  std::vector<int> begins;
  for (auto& [id, task] : AllTasks()) {
    if (IsLoop(task.Line) || TaskLineType(task.Line) == TaskLineType::TASK_LINE_TRANSFERLINE || IsCompleted(id) || IsAccepted(id) || !IsDue(p, task)) continue;
    if (task.Line == 0 || (task.MaxJoinLevel > 0 && p.Int("Level") > task.MaxJoinLevel)) continue;
    const int status = p.Int("Level") < task.MinJoinLevel ? QuestStatus::WaitsForLevel : QuestStatus::Acceptable, row = prepared.Find(0, id);
    if (row >= 0 && prepared.Get(row, 2).GetInt() == status) continue;
    prepared.Remove(row);  // clients follow rows that come and go, not their cells
    if (status == QuestStatus::Acceptable && NobodyGives(task)) begins.push_back(id);
    else prepared.Add({id, task.Line, status});
  }
  OfferLoops(p);
  for (int task : begins) Accept(task);
  TellPeople();
}

bool Quests::Accept(int id) {
  Row<TaskMainCfg> task = RowOf(id);
  if (!task || IsAccepted(id) || IsCompleted(id)) return false;
  const TaskStep step = StepOf(*task);
  RemoveTask(p.Record("TaskPrepared"), id);
  p.Record("TaskAccepted").Add({id, task->Line, 0, task->AcceptScene, task->AcceptNPC, task->SubmitScene, task->SubmitNPC, 0});
  p.Record("TaskRecord").Add({id, step.kind, step.type, step.target, step.scene, 0, step.required, 0});
  SetProgress(id, step.isDoneAtOnce ? step.required : ProgressAtFirst(p, *task));
  TellPeople();
  if (p.IsShown()) BringAlong(p, id);
  if (TaskType(task->Type) == TaskType::TASKTYPE_HUNT && p.scene && step.required == 1) AwaitBeasts(*p.scene.Get(), ParseInt(step.target));  // there is only one
  if (!WaysFrom(id).empty() && StandsNear(p, task->SubmitNPC)) AskForWay(p, id);
  return true;
}

void Quests::SetProgress(int task, int count) {
  Records steps = p.Record("TaskRecord"), accepted = p.Record("TaskAccepted");
  const int step = steps.Find(0, task), row = accepted.Find(0, task);
  if (step < 0 || row < 0) return;
  const int required = steps.Get(step, RequiredColumn).GetInt();
  steps.Set(step, CountColumn, std::clamp(count, 0, required));
  if (IsInside(p, task)) TellInside(p, task);
  const int status = count >= required ? QuestStatus::Done : 0;
  if (accepted.Get(row, StatusColumn).GetInt() == status) return;
  accepted.Set(row, StatusColumn, status);
  if (status == QuestStatus::Done && IsInside(p, task)) return EndInside(p, task);
  TellPeople();
}
void Quests::Advance(int task, int by) {
  Records steps = p.Record("TaskRecord");
  const int step = steps.Find(0, task);
  if (step >= 0 && !IsDone(task)) SetProgress(task, steps.Get(step, CountColumn).GetInt() + by);
}

void Quests::Withdraw(int task) {
  RemoveTask(p.Record("TaskAccepted"), task);
  RemoveTask(p.Record("TaskRecord"), task);
}

bool Quests::Finish(int id, bool isDoubled) {
  Row<TaskMainCfg> task = RowOf(id);
  if (!task || !IsDone(id)) return false;
  TakeCollected(p, id);
  Withdraw(id);
  if (IsLoop(task->Line)) {
    PayFor(p, id, isDoubled);
    GoOnInLoop(p, task->Line);
    return true;
  }
  p.Record("TaskCompleted").Add({id});
  PayFor(p, id, isDoubled);
  TaskFinished(p, id);
  Offer();
  return true;
}

void Quests::GiveUp(int task) {
  if (!IsAccepted(task)) return;
  Withdraw(task);
  Offer();
  if (Row<TaskMainCfg> row = RowOf(task); row && !WaysFrom(row->PreTask).empty()) Accept(task);  // nobody else offers it again
}

// ---- who has something for him

std::map<int, Quests::Marks> Quests::MarksOfPeople() const {
  std::map<int, Marks> marks;  // of all who ever have to do with a task, also with none now
  const int here = p.scene->row.id;
  Records prepared = p.Record("TaskPrepared"), loops = p.Record("TaskLoop");
  for (auto& [id, task] : AllTasks()) {
    const Variant& status = IsLoop(task.Line) ? loops.Get(loops.Find(0, id), 5) : prepared.Get(prepared.Find(0, id), 2);
    if (task.AcceptScene == here && task.AcceptNPC > 0)
      if (Marks& its = marks[task.AcceptNPC]; status.GetInt() == QuestStatus::Acceptable) its.gives.push_back({id});
    if (task.SubmitScene == here && task.SubmitNPC > 0)
      if (Marks& its = marks[task.SubmitNPC]; IsDone(id)) its.takes.push_back({id});
  }
  return marks;
}

void Quests::TellPeople() {
  Ref<Scene> here = p.scene.Get();
  if (!here || !p.IsShown()) return;
  const auto marks = MarksOfPeople();
  for (auto& who : here->Objects()) {
    auto its = marks.find(who->configId);
    if (its == marks.end()) continue;
    const ObjectReference npc = ObjectReference::SceneObject(who->id);
    for (auto& [record, tasks] : {std::pair("TaskCanAccept", &its->second.gives), std::pair("TaskCanSubmit", &its->second.takes)}) {
      p.Send(p.world.write.RecordClear(npc, record));
      if (!tasks->empty()) p.Send(p.world.write.RecordAddRows(npc, record, 0, *tasks));
    }
  }
}

}  // namespace sandbox
