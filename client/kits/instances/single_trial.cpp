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
  const auto item = GameItemUtil::GetItemMainCfg(DropArr.front());
  SetActive(its.DropItem, bool(item));
  if (!item) return;
  const Ref<Node>& slot = its.DropItem->node;
  SetPhoto({slot, "icon"}, item->Photo);
  ShowQuality({slot, "bg1"}, {slot, "frame"}, item->Color);
}
void SingleTrial::ShowLeft() { SetText(its.surplus, event ? Left().Text() : ""); }
void SingleTrial::OnClickEvent() {
  if (!DropArr.empty()) TipsUtil::OnlyShowTipsByID(DropArr.front());
}
