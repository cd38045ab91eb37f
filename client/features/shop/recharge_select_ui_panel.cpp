#include "core/update/client_config.h"
#include "services/activities/new_activity_manage.h"
#include "ui/look/narrow_layout.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"

struct RechargeSelectUIPanelManifest {
  WIDGET(TriggerListener, extraBtn);  // the pattern of the tabs of activities,
  WIDGET(Rect, extraBtnParent);       // and where they stand
};

// All that has to do with real money: gold, VIP, what pays back day by day, and the activities that belong here.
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
  std::map<int, Ref<Node>> actButtons;  // by their activities

  void Init() override {
    TabHost::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    const bool isReview = GameInfoManager::IsVerifyClient();  // by a store, which wants no investments
    for (Page* page : {&vipInvest, &monthInvest}) SetActive(page->tab, !isReview);
    for (const auto& activity : NewActivityManage::OpenAt(ActivityPos::Recharge)) {
      Ref<Node>& button = actButtons[activity->ActivityId];
      if (!button) button = AddTab(activity->ActivityId);
      button->SetActive(true);
    }
    TabHost::OnStart();
    if (Shown().empty()) SelectRecharge();  // opened with a name that no tab has
  }
  void OnClose() override {
    TabHost::OnClose();
    for (auto& [activity, button] : actButtons) button->SetActive(false);
  }
  Ref<Node> AddTab(int activity) {
    constexpr int accumulated = 21017;  // the others have no page here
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
