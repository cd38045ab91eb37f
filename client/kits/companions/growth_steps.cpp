/*
 * Raises a companion by requests to the server, a single one or a chain. Bind wires the buttons
 * and For names the companion; Step then checks the cost and ends in Ask, in a purchase followed
 * by Ask, or in Stop. A chain goes on only when the owner calls Answered, which waits pause_
 * seconds before the next Step.
 */
#include "kits/companions/growth_steps.h"

#include "net/network_manager.h"
#include "records/companions.h"
#include "ui/items/consume_helper.h"
#include "ui/items/tips_util.h"

void GrowthSteps::Bind(const Ref<TriggerListener>& once, const Ref<TriggerListener>& repeatedly,
    const Ref<AutoBuyItem>& buysMissing, double pause) {
  buysMissing_ = buysMissing;
  repeatButton_ = repeatedly;
  pause_ = pause;
  SetBtnClick(once, {this, [this](int, Ref<Node>) {
    // Ends a running chain first, so that the answer to this single step doesn't start another.
    Stop();
    Step();
  }});
  SetBtnClick(repeatedly, {this, [this](int, Ref<Node>) {
    if (repeats_) return Stop();
    repeats_ = true;
    SetCaption(repeatButton_, GameItemUtil::GetLanguage("BeautyPanel_14"));
    Step();
  }});
}
void GrowthSteps::Stop() {
  if (std::exchange(repeats_, false)) SetCaption(repeatButton_, GameItemUtil::GetLanguage("BeautyPanel_3"));
}

Routine GrowthSteps::After(double seconds, void (GrowthSteps::*next)()) {
  co_await Seconds(seconds);
  (this->*next)();
}
void GrowthSteps::Answered() {
  if (repeats_) StartRoutine(After(pause_, &GrowthSteps::Step));
}
void GrowthSteps::Ask() {
  // Looks at the companion anew, because Ask may run a moment after Step, when its slot may have
  // changed.
  if (const Companion whom(companion_); whom && whom.Slot() > 0) Send(RaiseCompanion{whom.View(), whom.Slot()});
}
void GrowthSteps::Step() {
  const Companion whom(companion_);
  const ItemInfo cost = whom ? whom.StepItem() : ItemInfo();
  if (cost.configid == 0) return Stop();
  if (whom.IsHighest()) {
    GameItemUtil::ShowSystemMessageByLanguage("system_92002052");
    return Stop();
  }
  if (CountOf(cost.configid) >= cost.number) return Ask();
  if (buysMissing_ && buysMissing_->State != 0) {
    GameItemUtil::TryAutoBuyItem(cost.configid, cost.number);
    // Nothing is counted again after the purchase: Ask sends the request whatever the bag holds by
    // then.
    StartRoutine(After(0.1, &GrowthSteps::Ask));
    return;
  }
  Stop();
  GameItemUtil::ShowSystemMessageByLanguage("PanelTextTools_94");
  TipsUtil::OnlyShowTipsByID(cost.configid);
}
