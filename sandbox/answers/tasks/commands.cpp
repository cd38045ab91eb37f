#include "sandbox/answers/answers.h"
#include "sandbox/answers/tasks/quests.h"
#include "tables/npcs.h"

// Requests about quests: accepting, handing in, giving up.
namespace sandbox {

// True if the person is near the player.
static bool IsNear(Player& p, int64_t id, int config) {
  constexpr float Reach = 12;  // metres, because players are a little ahead of what the server knows
  Ref<Scene> here = p.scene.Get();
  Ref<SceneObject> who = here ? here->Find(id) : nullptr;
  return who && who->configId == config && glm::distance(who->at, p.at) <= Reach;
}
static bool IsOffered(Player& p, int task) { return PreparedTasks::Find(p, task)->status == QuestStatus::Acceptable; }
static void Take(Player& p, const TaskMainCfg& task, int64_t npc) {
  // the hours for carts have ended while the player was choosing
  if (IsEscort(task) && p.Get(prop::EscortState) == 0 && !CartWaitsFor(p)) return p.Notice("cart_gone");
  if (!IsOffered(p, task.ID) || !IsNear(p, npc, task.AcceptNPC)) return;
  if (IsEscort(task)) return BeginEscort(p, task);
  Quests(p).Accept(task.ID);
  // quests that are only a talk are done at once, and the next one follows
  if (task.AcceptNPC == task.SubmitNPC && StepOf(task).isDoneAtOnce) Quests(p).Finish(task.ID);
}

static void CompleteUpTo(Player& p, int next) {  // up to that quest of the main story; 0: the whole story
  const Row<TaskMainCfg> after = FindTask(next);
  for (auto& [id, task] : ConfigManager::Get<TaskMainCfgLoader>()->GetData()) {
    if (TaskLineType(task.Line) != TaskLineType::TASK_LINE_MAINLINE || Quests(p).IsCompleted(id)) continue;
    if (next != 0 && task.NectTask != next && !(after && after->PreTask == id)) continue;
    CompletedTasks::Of(p).Put({.task = id});
    if (next != 0) CompleteUpTo(p, id);
  }
}

ANSWERS {
  On<AcceptTaskFrom>([](Player& p, const AcceptTaskFrom& wish) {
    if (auto task = FindTask(wish.task)) Take(p, *task, wish.npc);
  });
  // Clients send this twice at the end of a talk, both for accepting and for handing in.
  On<HandInTask>([](Player& p, const HandInTask& wish) {
    auto task = FindTask(wish.task);
    if (!task) return;
    const int64_t npc = wish.npc.GetInt64();
    const bool isAlone = !wish.isDoubled && npc == 0;
    // carts have a screen to choose one first
    if (!Quests(p).IsAccepted(task->ID)) {
      if (!IsEscort(*task)) Take(p, *task, npc);
      return;
    }
    if (!(isAlone ? task->IsSubmitSelf == 1 : IsNear(p, npc, task->SubmitNPC))) return;
    const bool isDoubled = wish.isDoubled.value_or(false);
    if (isDoubled && HasAskedYesterday(p)) return;
    if (isDoubled && !CanPay(p, {{Gold, HandInTask::priceOfDouble}})) return p.Error(NotPossibleNow);
    if (WaysFrom(task->ID).empty()) Quests(p).Finish(task->ID, isDoubled);
    else if (Quests(p).IsDone(task->ID)) AskForWay(p, task->ID);
  });
  On<GiveUpTask>([](Player& p, const GiveUpTask& wish) { Quests(p).GiveUp(wish.task); });

  Word("story over [TASK]: finishes the main story, or only the part before TASK, which comes next",
      [](Player& p, Args a) {
    CompleteUpTo(p, a.Int(1, 0));
    for (const char* record : {AcceptedTasks::Record, TaskSteps::Record, PreparedTasks::Record})
      p.Record(record).Clear();
    Quests(p).Offer();
  });
  Word("task ID accept|done|finish|quit: gives the player a quest, reaches its goal, hands it in, or gives it up",
      [](Player& p, Args a) {
    const int task = a.Int(0);
    if (!FindTask(task)) throw std::runtime_error("there is no task " + a.Text(0));
    const std::string what = a.Text(1);
    if (what == "quit") return Quests(p).GiveUp(task);
    if (what != "accept" && what != "done" && what != "finish")
      throw std::runtime_error("accept, done, finish or quit");
    Quests(p).Accept(task);
    if (what != "accept") GiveCollected(p, task);
    if (what != "accept") Quests(p).SetProgress(task, 1 << 30);
    if (what == "finish") Quests(p).Finish(task);
  });
}

}  // namespace sandbox
