/*
 * Shows the level, the entries left and the first drop of an event, on top of what TrialWays sets
 * up. The base's OnStart must run first, because event_ and events_ are read right after it.
 */
#include "kits/instances/single_trial.h"

#include "tables/drops.h"
#include "tables/event_prizes.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"

void SingleTrial::OnStart() {
  TrialWays::OnStart();
  if (events_.size() > 1 && !takesFirst_) event_ = nullptr;
  if (!event_) return;
  SetText(its_.level, RuleUtils::GetEventLevelLimit(*event_));
  ShowLeft();
  DropArr_ = ConfigManager::Get<DropShowLoader>()->GetDrops(event_->ID);
  if (DropArr_.empty() || !its_.DropItem) return;
  SetActive(its_.DropItem, bool(GameItemUtil::GetItemMainCfg(DropArr_.front())));
  FillSlot({its_.DropItem->node, "icon", "bg1", "frame"}, DropArr_.front());
}
void SingleTrial::ShowLeft() { SetText(its_.surplus, event_ ? Left().Text() : ""); }
void SingleTrial::OnClickEvent() {
  // DropArr_ stays empty when there is no event, so a click then does nothing.
  if (!DropArr_.empty()) TipsUtil::OnlyShowTipsByID(DropArr_.front());
}
