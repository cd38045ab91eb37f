#include <algorithm>

#include "core/config/system_cfg.h"
#include "sandbox/answers/answers.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/tasks/quests.h"

// Some enemies of the story move away after a quest, which stands under "GoneHome" in system_cfg. They only appear in
// their old place while a player there has that quest still ahead, or must hunt them.
namespace sandbox {

static int LastTaskWith(int foe) { return ParseInt(SystemValue("GoneHome", std::to_string(foe))); }

bool HasGoneHome(Player& player, int foe) {
  const int last = LastTaskWith(foe);
  return last > 0 && Quests(player).IsCompleted(last) && !Hunts(player, foe);
}
bool HasGoneHome(const SceneObject& foe, const Scene& scene) {
  return LastTaskWith(foe.configId) > 0 && !scene.row.IsVisited() &&
      std::ranges::all_of(
          scene.Players(), [&](auto& player) { return player->IsLed() || HasGoneHome(*player, foe.configId); });
}
bool IsCalledBack(const SceneObject& foe, const Scene& scene) {
  const int last = LastTaskWith(foe.configId);
  return last > 0 && std::ranges::any_of(scene.Players(), [&](auto& player) {
    return Quests(*player).IsCompleted(last) && Hunts(*player, foe.configId);
  });
}

ANSWERS {
  When(SceneEntered, [](Player& p) {
    Ref<Scene> here = p.scene.Get();
    for (auto& [id, monster] : FightsIn(*here).monsters) {
      const Ref<SceneObject> foe = monster.who;
      if (LastTaskWith(foe->configId) == 0 || monster.IsFighting()) continue;
      if (!HasGoneHome(*foe, *here)) {
        AwaitBeasts(*here, foe->configId);
      } else if (foe->scene) {
        foe->Set(prop::Dead, 1);
        here->Remove(foe);
      }
    }
  });
}

}  // namespace sandbox
