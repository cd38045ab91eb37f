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
  MakeUpFor its;
  int selectCount = 0;
  int64_t totalCost = 0;  // in gold

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    if (Data().Count() == 0) return;
    its = Given<MakeUpFor>();
    const bool hasVipTimes = its.isVip && its.vipTimes > 0;
    SetLanguageTextFormat(ui.retriveName, its.name);
    SetText(ui.retrieveCount,
        hasVipTimes ? GameItemUtil::GetLanguageThenFormat("event_ui_02", {its.times, its.vipTimes})
                    : GameItemUtil::GetLanguageThenFormat("event_ui_01", {its.times}));
    SetActive(ui.tips, hasVipTimes);
    const int chosen = its.times == 0 ? its.vipTimes : its.times;
    ui.UsingSlider->maxValue = float(its.times + its.vipTimes);
    ui.UsingSlider->SetSilently(float(chosen));
    OnSliderChange(float(chosen));
  }
  void OnCloseEvent() override { OnDestroyEvent(); }

  void OnSliderChange(float value) {
    selectCount = int(value);
    ui.sureBtn->disabled = selectCount == 0;
    SetGrey(ui.sureBtn, selectCount == 0);
    SetText(ui.UsingText, selectCount);
    if (its.currency != Gold)
      return SetLanguageTextFormat(ui.totalCost, "event_ui_05", {int64_t(selectCount) * its.price, its.price});
    const int own = its.isVip ? std::min(selectCount, its.times) : selectCount;
    totalCost = int64_t(own) * its.price + int64_t(selectCount - own) * its.vipPrice;
    if (its.vipTimes > 0) SetLanguageTextFormat(ui.totalCost, "event_ui_06", {totalCost, its.price, its.vipPrice});
    else SetLanguageTextFormat(ui.totalCost, "event_ui_04", {totalCost, its.price});
  }
  void AddUse() { ui.UsingSlider->value = float(std::min(selectCount + 1, its.times + its.vipTimes)); }
  void Reduce() { ui.UsingSlider->value = float(std::max(selectCount - 1, 1)); }

  void BuyRrteive() {
    if (selectCount == 0) return;
    if (its.currency != Gold || MainPlayer()->Get(prop::BindGoldCoin) >= totalCost) return SendIt();
    GameItemUtil::CommonMessage({this, &RetrieveNumberPanel::SendIt}, {}, GetLanguageText("system_91000179"));
  }
  void SendIt() {
    Send(BringBackMissed{.activity = its.activity, .forGold = its.currency == Gold, .times = selectCount});
    Close();
  }
};
REGISTER(RetrieveNumberPanel);
