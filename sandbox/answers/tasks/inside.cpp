#include "sandbox/answers/events/events.h"
#include "sandbox/answers/tasks/quests.h"
#include "tables/rules.h"

// Quests that are fought in an instance of their own. The instance shows the time since the player came, and how long
// the player can stay afterwards.
namespace sandbox {

bool IsInside(Player& p, int task) {
  if (!p.scene || p.scene->row.kind != SceneRow::Instance) return false;
  return TaskSteps::Find(p, task)->scene == std::to_string(p.scene->row.id);
}

// Updates the text of the instance's event, which shows the progress.
void TellInside(Player& p, int task) {
  auto event = FindRule(p.scene->Get(prop::EventID));
  const RuleList texts = event ? event->RecursiveFindChildByExecute("exe_clone_text") : RuleList();
  if (texts.empty()) return;
  const TaskSteps step = *TaskSteps::Find(p, task);
  p.scene->Set({{"Temp0", step.count}, {"Temp1", step.required}, {"CloneTextExeID", texts[0]->ID}});
}

void EndInside(Player& p, int task) {
  EndEvent(*p.scene.Get(), true);
  Quests(p).Finish(task);
}

ANSWERS {
  When(SceneEntered, [](Player& p) {
    if (!p.scene->row.lives.empty() && p.scene->Get(prop::StartTime) == 0) p.scene->Set({{"StartTime", p.world.Now()}});
    for (const TaskSteps& step : TaskSteps::Of(p))
      if (IsInside(p, step.task)) TellInside(p, step.task);
  });
}

}  // namespace sandbox
