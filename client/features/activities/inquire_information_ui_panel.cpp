/*
 * Shows the price of making up for a day and, on OK, claims that day or opens the recharge panel.
 * InitData must run before the click, because it stores the price and both keys.
 */
#include "services/activities/new_activity_manage.h"
#include "ui/panel.h"

struct InquireInformationUIPanelManifest {
  WIDGET(Text, information, "main/information");
};

// Asks the player before a missed day is made up for, which costs gold.
class InquireInformationUIPanel : public UIBase {
  OPERATION(InitData);
  HANDLER(OnClickOk);

  void Init() override { ReadManifest(ui); }
  void InitData(int price, int activity, int key) {
    price_ = price;
    activity_ = activity;
    key_ = key;
    SetText(ui.information, GameItemUtil::GetLanguageThenFormat("activity_everyday_04", {price}));
  }
  void OnCloseEvent() override { OnDestroyEvent(); }
  // Having exactly the price is enough; only less gold leads to recharging. OnDestroyEvent follows
  // in both cases.
  void OnClickOk() {
    if (MainPlayer()->GetPropInt("GoldCoin") < price_) OpenPanel("RechargePromptUIPanel");
    else NewActivityManage::GetNewActivityGift(activity_, key_);
    OnDestroyEvent();
  }

  InquireInformationUIPanelManifest ui;
  int price_ = 0, activity_ = 0, key_ = 0;
};
REGISTER(InquireInformationUIPanel);
