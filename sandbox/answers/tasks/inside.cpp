#include "core/config/system_cfg.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/tasks/quests.h"

// Tasks that are fought out in a scene of the player's own. He knows from the scene how long he has been there, and how
// long he may stay when the task is done.
namespace sandbox {

bool IsInside(Player& p, int task) {
  if (!p.scene || p.scene->row.kind != SceneRow::Instance) return false;
  Records steps = p.Record("TaskRecord");
  constexpr int scene = 4;
  return steps.Get(steps.Find(0, task), scene).GetString() == std::to_string(p.scene->row.id);
}

void EndInside(Player& p, int task) {
  const int stay = ParseInt(ConfigManager::Get<SystemCfgLoader>()->GetSystemConfig("clonescene", "finish_wait_time"));
  const int64_t end = p.world.Now() + stay * 1000;
  p.scene->Set({{"FinishTime", end}});
  p.scene->Send(SERVER_CUSTOMMSG_CLONE_END, {p.scene->Int("EventID"), 1, end, ""});
  p.scene->Send(SERVER_CUSTOMMSG_CLONE_FINISH_TIME, {end});
  Quests(p).Finish(task);
  FightsIn(*p.scene.Get()).isOn = false;  // whoever is left lets him read what he has won
  p.scene->After(stay, [](Scene& here) { for (auto& player : here.Players()) player->Back(); });
}

ANSWERS {
  When(SceneEntered, [](Player& p) {
    if (!p.scene->row.lives.empty() && p.scene->Long("StartTime") == 0) p.scene->Set({{"StartTime", p.world.Now()}});
  });
}

}  // namespace sandbox
