#include "sandbox/answers/events/events.h"
#include "sandbox/answers/tasks/quests.h"
#include "tables/rules.h"

// Tasks that are fought out in a scene of the player's own. He knows from the scene how long he has been there, and how
// long he may stay when the task is done.
namespace sandbox {

bool IsInside(Player& p, int task) {
  if (!p.scene || p.scene->row.kind != SceneRow::Instance) return false;
  Records steps = p.Record("TaskRecord");
  constexpr int scene = 4;
  return steps.Get(steps.Find(0, task), scene).GetString() == std::to_string(p.scene->row.id);
}

// The text of the scene's event has places for how much is done, and of how much.
void TellInside(Player& p, int task) {
  auto event = ConfigManager::Get<RuleConfigCfgLoader>()->GetRuleCfgByID(p.scene->Int("EventID"));
  const RuleList texts = event ? event->RecursiveFindChildByExecute("exe_clone_text") : RuleList();
  if (texts.empty()) return;
  Records steps = p.Record("TaskRecord");
  constexpr int done = 5, required = 6;
  const int row = steps.Find(0, task);
  p.scene->Set({{"Temp0", steps.Get(row, done).GetInt()}, {"Temp1", steps.Get(row, required).GetInt()}, {"CloneTextExeID", texts[0]->ID}});
}

void EndInside(Player& p, int task) {
  EndEvent(*p.scene.Get(), true);
  Quests(p).Finish(task);
}

ANSWERS {
  When(SceneEntered, [](Player& p) {
    if (!p.scene->row.lives.empty() && p.scene->Long("StartTime") == 0) p.scene->Set({{"StartTime", p.world.Now()}});
    Records steps = p.Record("TaskRecord");
    for (int row = 0; row < steps.Count(); ++row) if (const int task = steps.Get(row, 0).GetInt(); IsInside(p, task)) TellInside(p, task);
  });
}

}  // namespace sandbox
