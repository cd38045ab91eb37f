#include "kits/instances/single_trial.h"

#include "tables/drops.h"
#include "tables/event_prizes.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"

void SingleTrial::OnStart() {
  TrialWays::OnStart();
  if (events.size() > 1 && !takesFirst) event = nullptr;
  if (!event) return;
  SetText(its.level, RuleUtils::GetEventLevelLimit(*event));
  ShowLeft();
  DropArr = ConfigManager::Get<DropShowLoader>()->GetDrops(event->ID);
  if (DropArr.empty() || !its.DropItem) return;
  SetActive(its.DropItem, bool(GameItemUtil::GetItemMainCfg(DropArr.front())));
  FillSlot({its.DropItem->node, "icon", "bg1", "frame"}, DropArr.front());
}
void SingleTrial::ShowLeft() { SetText(its.surplus, event ? Left().Text() : ""); }
void SingleTrial::OnClickEvent() {
  if (!DropArr.empty()) TipsUtil::OnlyShowTipsByID(DropArr.front());
}
