#include "play/state/way_to_boss.h"

#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "play/state/scene_data_manager.h"
#include "tables/event_rules.h"

bool WalkToBoss(const BossInfo& boss) {
  if (!boss.Rule()) return false;
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopSmart();
  Ref<NetObject> here = NetObjectManager::Scene();
  // of several that look alike, it may be this one
  const bool isHere = here->ConfigID() == boss.Scene() || here->GetPropInt("SceneID") == boss.Scene();
  SceneDataManager::SetNextStageAutoMoveTarget(
      RuleUtils::GetBossPosition(boss.BossConfigID(), *boss.Rule()), boss.BossConfigID(), isHere, boss.Scene());
  return isHere;
}
