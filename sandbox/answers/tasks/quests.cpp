/*
 * Moves a player's quests through records: offered in PreparedTasks, running in AcceptedTasks and
 * TaskSteps, handed in to CompletedTasks. Offer picks from the quest table by story and level, and
 * Accept replaces an offer with one row in each of the two running records. Progress goes through
 * SetProgress, which derives the status from the count, so the two rows must exist together. End
 * removes them, takes items, pays and then offers what follows. TellPeople shows the result as
 * marks on persons in the scene.
 */
#include "sandbox/answers/tasks/quests.h"

#include "core/config/system_cfg.h"
#include "records/tasks.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/shows.h"
#include "tables/guides.h"

namespace sandbox {
namespace {
const auto& AllTasks() { return ConfigManager::Get<TaskMainCfgLoader>()->GetData(); }
bool NobodyGives(const TaskMainCfg& task) { return task.AcceptNPC == 0; }
}  // namespace

constexpr float Reach = 12;  // metres, because players are a little ahead of what the server knows
bool StandsNear(const Player& p, int config) {
  Ref<Scene> here = p.scene.Get();
  return here && std::ranges::any_of(here->Objects(), [&](auto& who) {
    return who->configId == config && glm::distance(who->at, p.at) <= Reach;
  });
}

bool Quests::IsDone(int task) const { return AcceptedTasks::Find(p, task)->status == QuestStatus::Done; }

// True for new players in the first part of the tutorial, which is about looking around and walking.
static bool HasJustCome(const Player& p) {
  const auto& guides = ConfigManager::Get<GuideMainCfgLoader>()->GetData();
  return !guides.empty() && p.Get(prop::GuideID) == guides.front().key;
}

void Quests::Offer() {
  if (HasJustCome(p)) return;
  if (p.scene && p.scene->row.IsVisited()) return;  // new quests wait outside
  auto prepared = PreparedTasks::Of(p);
  std::vector<int> begins;
  for (auto& [id, task] : AllTasks()) {
    // Loops are left to OfferLoops below. A quest also counts as passed if the one it names as
    // next is completed.
    if (IsLoop(task.Line) || TaskLineType(task.Line) == TaskLineType::TASK_LINE_TRANSFERLINE || IsCompleted(id) ||
        IsAccepted(id) || IsCompleted(task.NectTask) || !IsDue(p, task))
      continue;
    // Escorts aren't recorded as completed, so an old offer has to be removed here while no cart
    // waits.
    if (IsEscort(task) && !CartWaitsFor(p)) {
      prepared.RemoveOf(id);
      continue;
    }
    if (task.Line == 0 || (task.MaxJoinLevel > 0 && p.Get(prop::Level) > task.MaxJoinLevel)) continue;
    // With a MinJoinLevel of 30, a player at level 29 gets WaitsForLevel, and at level 30 the row
    // is replaced by an Acceptable one.
    const int status = p.Get(prop::Level) < task.MinJoinLevel ? QuestStatus::WaitsForLevel : QuestStatus::Acceptable,
              row = prepared.IndexOf(id);
    if (row >= 0 && prepared[row].status == status) continue;
    prepared.Remove(row);  // clients only notice rows that come and go
    if (status == QuestStatus::Acceptable && NobodyGives(task)) begins.push_back(id);
    else prepared.Put({.task = id, .line = task.Line, .status = status});
  }
  OfferLoops(p);
  // These begin only after the loop, because Accept changes PreparedTasks too, which the loop is
  // still working on.
  for (int task : begins) Accept(task);
  TellPeople();
}

static AcceptedTasks RowOf(const TaskMainCfg& task, int status) {
  return {.task = task.ID,
      .line = task.Line,
      .acceptScene = task.AcceptScene,
      .acceptNpc = task.AcceptNPC,
      .submitScene = task.SubmitScene,
      .submitNpc = task.SubmitNPC,
      .status = status};
}
static TaskSteps RowOf(const TaskMainCfg& task, const TaskStep& step, int count) {
  return {.task = task.ID,
      .step = step.kind,
      .type = step.type,
      .target = step.target,
      .scene = step.scene,
      .count = count,
      .required = step.required};
}
// Returns false and changes nothing if the quest is unknown, running or completed. Loops and
// escorts can be accepted again, because End doesn't record them as completed.
bool Quests::Accept(int id) {
  Row<TaskMainCfg> task = FindTask(id);
  if (!task || IsAccepted(id) || IsCompleted(id)) return false;
  const TaskStep step = StepOf(*task);
  // If 5 items are asked for and the player has 7, this is 5 and the quest starts as done. Quests
  // that are done at once start at 0, and SetProgress below raises them.
  const int has = step.isDoneAtOnce ? 0 : std::clamp(ProgressAtFirst(p, *task), 0, step.required);
  PreparedTasks::Of(p).RemoveOf(id);
  // May be done at once, if the player has what it asks for.
  AcceptedTasks::Of(p).Put(RowOf(*task, has < step.required ? 0 : QuestStatus::Done));
  // Both rows must be there before SetProgress, which returns early if one is missing.
  TaskSteps::Of(p).Put(RowOf(*task, step, has));
  SetProgress(id, step.isDoneAtOnce ? step.required : has);
  // SetProgress tells people only if the status changes, so the new quest has to be shown here.
  TellPeople();
  if (p.IsShown()) BringAlong(p, id);
  if (p.IsShown() && !task->PlayMovie.empty()) Watches(p);
  // If the quest is about a single monster, or one that has moved away, the monster returns at once.
  if (const int prey = ParseInt(step.target); TaskType(task->Type) == TaskType::TASKTYPE_HUNT && p.scene &&
      (step.required == 1 || !SystemValue("GoneHome", std::to_string(prey)).empty()))
    AwaitBeasts(*p.scene.Get(), prey);
  // A player who already stands beside the person who takes the quest back is asked at once which
  // way to go.
  if (!WaysFrom(id).empty() && StandsNear(p, task->SubmitNPC)) AskForWay(p, id);
  return true;
}

void Quests::FollowTables() {
  auto accepted = AcceptedTasks::Of(p);
  // Goes backwards, because Withdraw removes rows while this loop runs.
  for (int row = accepted.Count() - 1; row >= 0; --row) {
    const AcceptedTasks its = accepted[row];
    const Row<TaskMainCfg> task = FindTask(its.task);
    if (!task) Withdraw(its.task);
    else accepted.Set(row, RowOf(*task, its.status));
    // A quest that is done stays done, even if its goal is a different one now.
    if (!task || its.status == QuestStatus::Done) continue;
    const TaskStep step = StepOf(*task);
    // A copy, because Put below overwrites the row and the old count is still needed.
    const TaskSteps before = *TaskSteps::Find(p, its.task);
    const bool isSame =
        std::tie(before.step, before.type, before.target) == std::tie(step.kind, step.type, step.target);
    if (isSame && before.scene == step.scene && before.required == step.required) continue;
    TaskSteps::Of(p).Put(RowOf(*task, step, 0));
    // With the same target and a count of 3, a goal that rises from 5 to 8 gives 3 of 8, and one
    // that falls to 2 gives 2 of 2, which is done. Another target starts from what the player has
    // now.
    SetProgress(its.task, step.isDoneAtOnce ? step.required : isSame ? before.count : ProgressAtFirst(p, *task));
  }
}

// Sets the count itself, so it can also fall: a done quest runs again if the count drops below
// what is required. Does nothing if the quest isn't accepted.
void Quests::SetProgress(int task, int count) {
  auto steps = TaskSteps::Of(p);
  auto accepted = AcceptedTasks::Of(p);
  const int step = steps.IndexOf(task), row = accepted.IndexOf(task);
  if (step < 0 || row < 0) return;
  const int required = steps[step].required;
  steps.Set(step, &TaskSteps::count, std::clamp(count, 0, required));
  if (IsInside(p, task)) TellInside(p, task);
  const int status = count >= required ? QuestStatus::Done : 0;
  if (accepted[row].status == status) return;
  accepted.Set(row, &AcceptedTasks::status, status);
  // EndInside hands the quest in, so its rows may be gone afterwards and nothing more is done with
  // them.
  if (status == QuestStatus::Done && IsInside(p, task)) return EndInside(p, task);
  TellPeople();
}
// Leaves done quests alone, unlike SetProgress. Counting too far does no harm, because SetProgress
// limits the count.
void Quests::Advance(int task, int by) {
  if (const auto step = TaskSteps::Find(p, task); step && !IsDone(task)) SetProgress(task, step->count + by);
}

void Quests::Withdraw(int task) {
  AcceptedTasks::Of(p).RemoveOf(task);
  TaskSteps::Of(p).RemoveOf(task);
}

bool Quests::Finish(int id, bool isDoubled) { return IsDone(id) && End(id, isDoubled); }
bool Quests::End(int id, bool isDoubled) {
  Row<TaskMainCfg> task = FindTask(id);
  if (!task) return false;
  // Goes before the items are taken, so that a recount of items finds no step of this quest any
  // more.
  Withdraw(id);
  TakeCollected(p, id);
  if (IsLoop(task->Line)) {
    PayFor(p, id, isDoubled);
    // Before TaskFinished, because clients read it when today's number changes.
    const bool isLast = EndLoop(p, task->Line);
    TaskFinished(p, id);
    // Comes after TaskFinished, because it puts the next quest and a new number into the loop's
    // row.
    if (!isLast) GoOnInLoop(p, task->Line);
    return true;
  }
  // Has to be recorded before Offer, because IsDue looks for it when it decides what follows.
  if (!IsEscort(*task)) CompletedTasks::Of(p).Put({.task = id});
  PayFor(p, id, isDoubled);
  TaskFinished(p, id);
  Offer();
  return true;
}

// Offer skips TASK_LINE_TRANSFERLINE, and IsDue is false for a quest that was chosen among several
// ways. Both kinds are therefore accepted again directly. Accept refuses if the quest is already
// running.
void Quests::GiveUp(int task) {
  if (!IsAccepted(task)) return;
  Withdraw(task);
  Offer();
  Row<TaskMainCfg> row = FindTask(task);
  const bool isOfProfession = row && TaskLineType(row->Line) == TaskLineType::TASK_LINE_TRANSFERLINE;
  // Nobody else would offer these quests again.
  if (isOfProfession || (row && !WaysFrom(row->PreTask).empty())) Accept(task);
}

// ---- quests of persons

std::map<int, Quests::Marks> Quests::MarksOfPeople() const {
  std::map<int, Marks> marks;  // for all persons who ever have quests, even if they have none now
  // Needs a scene; TellPeople checks that before it calls this.
  const int here = p.scene->row.id;
  for (auto& [id, task] : AllTasks()) {
    // Loops keep their status in a record of their own, so their quests aren't found in
    // PreparedTasks.
    const int status = IsLoop(task.Line) ? TaskLoops::Find(p, id)->status : PreparedTasks::Find(p, id)->status;
    if (task.AcceptScene == here && task.AcceptNPC > 0)
      if (Marks& its = marks[task.AcceptNPC]; status == QuestStatus::Acceptable) its.gives.push_back({id});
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
    for (auto& [record, tasks] :
        {std::pair(GivenTasks::Record, &its->second.gives), std::pair(AwaitedTasks::Record, &its->second.takes)}) {
      // Clears first, also for persons with empty lists, so that marks of quests that were handed
      // in or accepted go away.
      p.Send(p.world.write.RecordClear(npc, record));
      if (!tasks->empty()) p.Send(p.world.write.RecordAddRows(npc, record, 0, *tasks));
    }
  }
}

}  // namespace sandbox
