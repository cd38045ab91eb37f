#include "play/state/way_to_boss.h"

#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/player_records.h"
#include "tables/event_rules.h"

bool WalkToBoss(const BossInfo& boss, int here) {
  if (!boss.Rule()) return false;
  const bool isHere = here == boss.Scene();
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer(); player && isHere) player->StopSmart();
  SceneDataManager::SetNextStageAutoMoveTarget(
      RuleUtils::GetBossPosition(boss.BossConfigID(), *boss.Rule()), boss.BossConfigID(), isHere, boss.Scene());
  return isHere;
}
