#include <set>

#include "core/config/system_cfg.h"
#include "records/guides.h"
#include "records/tasks.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/tasks/quests.h"
#include "tables/guides.h"

namespace sandbox {

// The tutorial: one guide after the other. The client reports when the player has finished or skipped a guide.
static Row<GuideMainCfg> FindGuide(int id) { return ConfigManager::Get<GuideMainCfgLoader>()->GetCfg(id); }

static void SetGuide(Player& p, int guide) {
  p.Set({{"GuideID", guide}, {"CurGuideIsTrigger", 0}});
  if (p.scene) Quests(p).Offer();  // quests are offered once the player can walk
}

static void Begin(Player& p, int guide) {
  Row<GuideMainCfg> row = FindGuide(guide);
  std::set<int> passed;
  while (row && row->CompleteTaskSkip > 0 && CompletedTasks::Has(p, row->CompleteTaskSkip)) {
    if (!passed.insert(row->ID).second) {
      LogError(Format("guide_main_cfg: guide {0} leads back to itself", {row->ID}));
      row = nullptr;
    } else row = FindGuide(row->NextID);
  }
  SetGuide(p, row ? row->ID : 0);
}

static void BeginFirst(Player& p) {
  const auto& guides = ConfigManager::Get<GuideMainCfgLoader>()->GetData();
  if (!guides.empty()) Begin(p, guides.front().key);
}
static void Next(Player& p) {
  if (Row<GuideMainCfg> done = FindGuide(p.Get(prop::GuideID))) Begin(p, done->NextID);
}

// Some guides don't end with a click. A guide with a quest ends when the quest's goal is reached; if the quest is only
// a talk, when the player stands before the person. Other guides end after a few steps and a moment to read, or after
// the "seconds" in system_cfg.
static Row<TaskMainCfg> TaskOf(Player& p, const GuideMainCfg& guide) {
  Row<TaskMainCfg> task = FindTask(guide.CompleteTaskSkip);
  const bool isIt = task && TaskType(task->Type) != TaskType::TASKTYPE_HUNT && AcceptedTasks::Has(p, task->ID);
  return isIt ? task : nullptr;
}
static bool IsReached(Player& p, const TaskMainCfg& task) {
  return Quests(p).IsDone(task.ID) && (!StepOf(task).isDoneAtOnce || StandsNear(p, task.SubmitNPC));
}
static void WaitForSteps(Player& p, int guide, Vec3 from, float walked = 0, double seconds = 0) {
  constexpr double pause = 0.5, toRead = 4;
  constexpr float enough = 3;
  if (p.Get(prop::GuideID) != guide || !p.scene) return;
  const float way = walked + glm::distance(p.at, from);  // counts steps in any direction
  const Row<TaskMainCfg> task = TaskOf(p, *FindGuide(guide));
  const int isRead = SystemValueFor(guide, "guide", "seconds");
  if (isRead > 0 ? seconds >= isRead : task ? IsReached(p, *task) : seconds >= toRead && way > enough) return Next(p);
  p.scene->After(pause, {&p, [=, now = p.at, &p](Scene&) { WaitForSteps(p, guide, now, way, seconds + pause); }});
}

ANSWERS {
  When(NewRole, BeginFirst);
  When(SceneEntered, [](Player& p) {
    const int due = p.Get(prop::GuideID);
    // The table no longer has this guide, so begin with the first one that isn't done.
    if (due != 0 && !FindGuide(due)) BeginFirst(p);
  });
  When(TaskFinished, [](Player& p, int task) {
    if (Row<GuideMainCfg> due = FindGuide(p.Get(prop::GuideID)); due && due->CompleteTaskSkip == task) Next(p);
  });
  On<SeeGuide>([](Player& p) {
    Row<GuideMainCfg> guide = FindGuide(p.Get(prop::GuideID));
    if (guide && SystemValueFor(guide->ID, "guide", "shown_again")) p.Set(prop::CurGuideIsTrigger, 1);
    if (guide && !ConfigManager::Get<GuideFinishCoditionLoader>()->GetConditionCfgByKey(guide->ID))
      WaitForSteps(p, guide->ID, p.at);
  });
  On<FinishGuide>([](Player& p) { Next(p); });
  On<SkipGuide>([](Player& p) {
    if (Row<GuideMainCfg> left = FindGuide(p.Get(prop::GuideID)))
      Begin(p, left->SkipID > 0 ? left->SkipID : left->NextID);
  });
  Word("guide ID: begins that part of the tutorial; 0 ends the tutorial", [](Player& p, Args a) {
    if (a.Int(0) != 0 && !FindGuide(a.Int(0))) throw std::runtime_error("there is no guide " + a.Text(0));
    SetGuide(p, a.Int(0));
  });
}

}  // namespace sandbox
