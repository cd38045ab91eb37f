#include <algorithm>

#include "core/config/system_cfg.h"
#include "sandbox/answers/fight/fights.h"
#include "sandbox/answers/fight/strength.h"
#include "sandbox/world/player.h"
#include "tables/npcs.h"

namespace sandbox {

// Makes enemies of the story harder for players who are stronger than the story expects; for others, npc_powertype_cfg
// counts. "StoryFoes" in system_cfg has three numbers for each enemy: how many hits of the player it can take, how many
// of its own hits defeat the player, and by how many times its strength may grow.
void RiseTo(SceneObject& foe, SceneObject& by) {
  auto kind = ConfigManager::Get<NpcCfgLoader>()->GetConfig(foe.configId);
  if (!kind || foe.Get(prop::Level) != kind->Level) return;  // a trial has set its own level for it
  const std::string match = SystemValue("StoryFoes", std::to_string(foe.configId));
  const auto parts = Split(match, ',');
  const Player* player = parts.size() < 3 ? nullptr : WhoseBlow(foe, &by);
  if (!player) return;
  Strengthen(foe);
  const double most = ParseDouble(parts[2]), allies = player->Get(prop::FightPet) > 0 ? 1.3 : 1;
  auto rise = [&](const char* property, double wanted) {
    const double own = foe.Real(property);
    foe.Set(property, int64_t(std::clamp(wanted, own, own * most)));
  };
  rise("MaxHP", ParseDouble(parts[0]) * allies * MeanBlow(*player, foe));
  foe.Set(prop::HP, foe.Get(prop::MaxHP));
  rise("Atk", foe.Real(prop::Atk) * Total(*player, "MaxHP") / ParseDouble(parts[1]) / MeanBlow(foe, *player));
}

}  // namespace sandbox
