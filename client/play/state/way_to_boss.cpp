#include "play/state/way_to_boss.h"

#include "play/input/latest_wish.h"
#include "play/state/scene_data_manager.h"
#include "records/player_records.h"
#include "tables/event_rules.h"

bool WalkToBoss(const BossInfo& boss) {
  if (!boss.Rule()) return false;
  const bool isHere = GameItemUtil::GetSceneId() == boss.Scene();
  if (isHere) LatestWish::Begin(LatestWish::Alone::Ends);
  else Wish::Begin();  // he may not be let in there: until then he goes on with what he does by himself
  SceneDataManager::SetNextStageAutoMoveTarget(
      RuleUtils::GetBossPosition(boss.BossConfigID(), *boss.Rule()), boss.BossConfigID(), isHere, boss.Scene());
  return isHere;
}
