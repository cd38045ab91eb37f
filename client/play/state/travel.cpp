#include "play/state/travel.h"

#include "core/texts/language.h"
#include "play/state/scene_data_manager.h"
#include "records/player_records.h"
#include "tables/event_prizes.h"
#include "ui/items/consume_helper.h"

void LeaveAreaThen(Callback<void()> go) {
  if (!SceneDataManager::ForArea()) return go();
  GameItemUtil::CommonMessage(go, {}, GameItemUtil::GetLanguage("system_91000190"));
}

std::string PriceAtDoor(const RuleCfg& event) {
  std::string price;
  for (auto& things : {RuleUtils::GetItemCost(event), RuleUtils::GetPersonalBossItemCost(event)})
    for (const DropItem& thing : things)
      if (thing.Count > 0) {
        const int64_t have = CountOf(thing.ItemID);
        price += Format(price.empty() ? "{0} {1}" : ", {0} {1}",
            {have < thing.Count ? HaveAndNeed(have, thing.Count) : std::to_string(thing.Count),
                GameItemUtil::GetItemName(thing.ItemID)});
      }
  return price;
}
int OpensAtLevel(const BossInfo& boss) {
  const int level =
      std::max(boss.Config() ? boss.Config()->Level : 0, boss.Rule() ? RuleUtils::GetEventLevelLimit(*boss.Rule()) : 0);
  return MainPlayer()->Get(prop::Level) >= level || GameItemUtil::GetSceneId() == boss.Scene() ? 0 : level;
}
