/*
 * Lets the player choose how many missed runs of an activity to make up for and shows what that
 * number costs. The data it is opened with supplies the counts, prices and currency.
 * OnSliderChange turns the slider's value into the count and total that the confirm step later
 * reads. Confirming sends the order at once, or asks first when bound gold falls short of the
 * total.
 */
#include "net/network_manager.h"
#include "records/daily.h"
#include "ui/openings/daily.h"
#include "ui/panel.h"

struct RetrieveNumberPanelManifest {
  WIDGET(Slider, UsingSlider);
  WIDGET(Text, UsingText);
  WIDGET(Text, retrieveCount);
  WIDGET(Text, retriveName);
  WIDGET(Text, totalCost);
  WIDGET(TriggerListener, sureBtn);
  WIDGET(Rect, tips);  // shown because VIPs can do it more often
};

// Asks how often the player wants to make up for a missed activity.
class RetrieveNumberPanel : public UIBase {
  HANDLER(OnSliderChange);
  HANDLER(AddUse);
  HANDLER(Reduce);
  HANDLER(BuyRrteive);
  HANDLER(Close);

  static constexpr int Gold = 1;
  RetrieveNumberPanelManifest ui;
  MakeUpFor its_;
  int selectCount_ = 0;
  int64_t totalCost_ = 0;  // in gold

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    // Without data the fields keep what they held; on a fresh panel that is a count of 0, which
    // BuyRrteive ignores.
    if (Data().Count() == 0) return;
    its_ = Given<MakeUpFor>();
    const bool hasVipTimes = its_.isVip && its_.vipTimes > 0;
    SetLanguageTextFormat(ui.retriveName, its_.name);
    SetText(ui.retrieveCount,
        hasVipTimes ? GameItemUtil::GetLanguageThenFormat("event_ui_02", {its_.times, its_.vipTimes})
                    : GameItemUtil::GetLanguageThenFormat("event_ui_01", {its_.times}));
    SetActive(ui.tips, hasVipTimes);
    // Starts at the ordinary times, or at the VIP ones when none are left: 3 and 2 start at 3 of
    // 5, 0 and 2 at 2 of 2.
    const int chosen = its_.times == 0 ? its_.vipTimes : its_.times;
    ui.UsingSlider->maxValue = float(its_.times + its_.vipTimes);
    ui.UsingSlider->SetSilently(float(chosen));
    OnSliderChange(float(chosen));
  }
  void Register() override {  // the list behind it changes at midnight
    Listen<MissedActivities>(MainPlayer(), {this, [this] { Close(); }});
  }
  void OnCloseEvent() override { OnDestroyEvent(); }

  void OnSliderChange(float value) {
    selectCount_ = int(value);
    ui.sureBtn->disabled = selectCount_ == 0;
    SetGrey(ui.sureBtn, selectCount_ == 0);
    SetText(ui.UsingText, selectCount_);
    // Other currencies have one flat price. totalCost_ is not updated for them, and BuyRrteive
    // does not read it then.
    if (its_.currency != Gold)
      return SetLanguageTextFormat(ui.totalCost, "event_ui_05", {int64_t(selectCount_) * its_.price, its_.price});
    // Ordinary times are used up first. With times 3, price 10 and vipPrice 20, a VIP's count of 5
    // costs 3 * 10 + 2 * 20 = 70.
    const int own = its_.isVip ? std::min(selectCount_, its_.times) : selectCount_;
    totalCost_ = int64_t(own) * its_.price + int64_t(selectCount_ - own) * its_.vipPrice;
    if (its_.vipTimes > 0) SetLanguageTextFormat(ui.totalCost, "event_ui_06", {totalCost_, its_.price, its_.vipPrice});
    else SetLanguageTextFormat(ui.totalCost, "event_ui_04", {totalCost_, its_.price});
  }
  void AddUse() { ui.UsingSlider->value = float(std::min(selectCount_ + 1, its_.times + its_.vipTimes)); }
  // Stops at 1, so this button does not lead to the 0 that disables sureBtn.
  void Reduce() { ui.UsingSlider->value = float(std::max(selectCount_ - 1, 1)); }

  void BuyRrteive() {
    if (selectCount_ == 0) return;
    if (its_.currency != Gold || MainPlayer()->Get(prop::BindGoldCoin) >= totalCost_) return SendIt();
    GameItemUtil::CommonMessage({this, &RetrieveNumberPanel::SendIt}, {}, GetLanguageText("system_91000179"));
  }
  void SendIt() {
    Send(BringBackMissed{.activity = its_.activity, .forGold = its_.currency == Gold, .times = selectCount_});
    Close();
  }
};
REGISTER(RetrieveNumberPanel);
