#include "kits/companions/growth_steps.h"

#include "net/network_manager.h"
#include "records/companions.h"
#include "ui/items/spend_on_click.h"
#include "ui/items/tips_util.h"

void GrowthSteps::Bind(
    const Ref<TriggerListener>& once, const Ref<TriggerListener>& repeatedly, const Ref<AutoBuyItem>& buysMissing) {
  buysMissing_ = buysMissing;
  onceButton_ = once;
  repeatButton_ = repeatedly;
  repeat_ = AutoRepeat::On(repeatedly, {this, &GrowthSteps::Step},
      {.caption = "BeautyPanel_14",
          .price = {this, [this] { return buysMissing_ ? buysMissing_->Price() : Things(); }}});
  SetBtnClick(once, {this, [this](int, Ref<Node>) {
    Stop();
    if (!buying_.IsWaiting()) Step();
  }});
}
void GrowthSteps::For(const Ref<NetObject>& companion) {
  if (companion_ != companion) Stop();
  companion_ = companion;
}

void GrowthSteps::OnUpdate() {
  const Companion whom(companion_);
  const ItemInfo cost = whom ? whom.StepItem() : ItemInfo();
  const Things taken = cost.configid < 1 ? Things() : buysMissing_ ? buysMissing_->NextTaken() : Things{cost};
  const bool isLacking = !ConsumeHelper::Has(taken);
  for (auto& button : {onceButton_, repeatButton_}) if (IsGrey(button) != isLacking) SetGrey(button, isLacking);
  if (buysMissing_ && cost.configid > 0) PricedAt(onceButton_, sameAgain, taken);
}

void GrowthSteps::Ask() {
  if (const Companion whom(companion_); whom && whom.Slot() > 0)
    Send(RaiseCompanion{whom.View(), whom.Slot()});
}
Routine GrowthSteps::AskOnceBought(ItemInfo cost) {  // with a full bag, say, he hears why he hasn't got it
  const int bought = ServerAnswers::Expect();
  while (!ServerAnswers::HaveCome(bought)) co_await NextFrame();
  if (CountOf(cost.configid) >= cost.number) Ask();
}
bool GrowthSteps::Step() {
  const Companion whom(companion_);
  if (!whom || whom.Slot() < 0) {
    GameItemUtil::ShowSystemMessageByLanguage("companion_not_met");
    return false;
  }
  if (whom.IsHighest()) {
    GameItemUtil::ShowSystemMessageByLanguage("system_92002052");
    return false;
  }
  const ItemInfo cost = whom.StepItem();
  if (cost.configid == 0) return false;
  if (CountOf(cost.configid) >= cost.number) {
    Ask();
    return true;
  }
  if (buysMissing_ && buysMissing_->State != 0) {
    buying_.Begin();
    if (!GameItemUtil::TryAutoBuyItem(cost.configid, cost.number)) return false;
    StartRoutine(AskOnceBought(cost));
    return true;
  }
  GameItemUtil::ShowSystemMessageByLanguage("BeautyPanel_7");
  TipsUtil::OnlyShowTipsByID(cost.configid);
  return false;
}
