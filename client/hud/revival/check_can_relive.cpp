/*
 * Opens the panel that suits a dead player's scene, or none if the scene lacks the control flag or
 * its limited revivals are used up.
 */
#include "hud/revival/check_can_relive.h"

#include "core/panels.h"
#include "tables/event_rules.h"
#include "tables/scene_kind.h"
#include "tables/scenes.h"
#include "ui/openings/revival.h"

void CheckCanRelive() {
  constexpr int RELIVE_TYPE_CONTROL_RELIVE = 2;
  Ref<NetObject> scene = NetObjectManager::Scene(), player = MainPlayer();
  auto place = scene ? ConfigManager::Get<SceneListCfgLoader>()->GetConfig(scene->ConfigID()) : nullptr;
  // ReliveType is a set of bits: 3 passes this test, 1 does not.
  if (!player || player->Get(prop::Dead) == 0 || !place || !(place->ReliveType & RELIVE_TYPE_CONTROL_RELIVE)) return;
  // Stays 0 in a scene without a limit, which must not count as used up below.
  const int left = place->ReliveCount >= 1 ? player->Get(prop::ReliveCount) : 0;
  if ((place->ReliveCount >= 1 && left < 1) || GameItemUtil::GetCloneCommon() == EventDefine::MakinoBattle) return;
  const int event = scene->Get(prop::EventID);
  if (event < 1) {
    OpenPanel(TellFallen{.left = left});
  } else {
    OpenPanel(RuleUtils::SellsRevival(event) ? "FuhuoPanel" : "ReviveCountdowmPanel");
  }
}
