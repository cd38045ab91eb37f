#include "play/state/travel.h"

#include "core/texts/language.h"
#include "play/state/scene_data_manager.h"
#include "records/player_records.h"
#include "tables/event_prizes.h"

void LeaveAreaThen(Callback<void()> go) {
  if (!SceneDataManager::ForArea()) return go();
  GameItemUtil::CommonMessage(go, {}, GameItemUtil::GetLanguage("system_91000190"));
}

int OpensAtLevel(const BossInfo& boss) {
  const int level =
      std::max(boss.Config() ? boss.Config()->Level : 0, boss.Rule() ? RuleUtils::GetEventLevelLimit(*boss.Rule()) : 0);
  return MainPlayer()->Get(prop::Level) >= level || GameItemUtil::GetSceneId() == boss.Scene() ? 0 : level;
}
