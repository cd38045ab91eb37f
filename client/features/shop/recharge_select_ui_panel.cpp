#include "core/update/client_config.h"
#include "services/activities/new_activity_manage.h"
#include "ui/look/narrow_layout.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"

struct RechargeSelectUIPanelManifest {
  WIDGET(TriggerListener, extraBtn);  // the template for the tabs of activities
  WIDGET(Rect, extraBtnParent);       // the parent of those tabs
};

// The window for payments: gold, VIP, investments that pay back daily, and activities about payments.
class RechargeSelectUIPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(rechargeTab, RechargeMainUIPanel);
  PAGE(vipTab, VIPMainUIPanel);
  PAGE(vipInvest, VIPInvestRewardUIPanel);
  PAGE(monthInvest, MonthInvestRewardUIPanel);
  WAY_OUT(closeBtn);
  OPERATION(SelectRecharge);
  OPERATION(SelectVip);
  OPERATION(SelectVipIndex);

  RechargeSelectUIPanelManifest ui;
  std::map<int, Ref<Node>> actButtons_;  // tabs by activity

  void Init() override {
    TabHost::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    const bool isReview = GameInfoManager::IsVerifyClient();  // app stores review a version without investments
    for (Page* page : {&vipInvest, &monthInvest}) SetActive(page->tab, !isReview);
    for (const auto& activity : NewActivityManage::OpenAt(ActivityPos::Recharge)) {
      Ref<Node>& button = actButtons_[activity->ActivityId];
      if (!button) button = AddTab(activity->ActivityId);
      button->SetActive(true);
    }
    TabHost::OnStart();
    if (Shown().empty()) SelectRecharge();  // no tab has the name that was given
  }
  void OnClose() override {
    TabHost::OnClose();
    for (auto& [activity, button] : actButtons_) button->SetActive(false);
  }
  Ref<Node> AddTab(int activity) {
    constexpr int accumulated = 21017;  // no other activity has a page here
    Ref<Node> button = NarrowLayout::CopyBeside(ui.extraBtn->node);
    if (ui.extraBtnParent) button->SetParent(ui.extraBtnParent->node);
    button->name = std::to_string(activity);
    if (const auto group = rechargeTab.tab ? rechargeTab.tab->triggerListenerGroup : nullptr) {
      const auto tab = TriggerListener::Get(button);
      tab->triggerListenerGroup = group;
      group->AddTrigger(tab);
    }
    SetText({button, "Extra/Text"}, GetLanguageText(Format("act_{0}", {activity})));
    SetBtnSelect(button, {this, [this, activity] {
      if (activity == accumulated) ShowPage("AccumulativeRechargeUIPanel");
      else ClosePages();
    }});
    return button;
  }
  void SelectRecharge() { ShowPage("RechargeMainUIPanel"); }
  void SelectVip() { ShowPage("VIPMainUIPanel"); }
  void SelectVipIndex(int card) { ShowPage("VIPMainUIPanel", {card}); }
};
REGISTER(RechargeSelectUIPanel);
