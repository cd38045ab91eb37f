#include "core/update/client_config.h"
#include "services/activities/new_activity_manage.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// All that has to do with real money: gold, VIP, and what pays back day by day.
class RechargeSelectUIPanel : public TabHost {
  PAGE(rechargeTab, RechargeMainUIPanel);
  PAGE(vipTab, VIPMainUIPanel);
  PAGE(vipInvest, VIPInvestRewardUIPanel);
  PAGE(monthInvest, MonthInvestRewardUIPanel);
  PAGE(extraBtn, AccumulativeRechargeUIPanel);  // while its activity is open
  OPERATION(SelectRecharge);
  OPERATION(SelectVip);
  OPERATION(SelectVipIndex);

  void OnStart() override {
    const bool isReview = GameInfoManager::IsVerifyClient();  // by a store, which wants no investments
    for (Page* page : {&vipInvest, &monthInvest}) SetActive(page->tab, !isReview);
    ShowThanks();
    TabHost::OnStart();
  }
  void Register() override { Listen(GameEventTypes::ActivityStatusChange, {this, &RechargeSelectUIPanel::ShowThanks}); }
  void ShowThanks() {  // whoever reads that page stays there when it ends
    constexpr int accumulated = 21017;
    const std::string& page = extraBtn.panels.front();
    const auto menu = ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(accumulated);
    const bool isOpen =
        menu && menu->ShowInActivityList == ActivityPos::Recharge && NewActivityManage::IsActivityOpen(accumulated);
    SetActive(extraBtn.tab, isOpen || std::ranges::count(Shown(), page) > 0);
  }
  void SelectRecharge() { ShowPage("RechargeMainUIPanel"); }
  void SelectVip() { ShowPage("VIPMainUIPanel"); }
  void SelectVipIndex(int card) { ShowPage("VIPMainUIPanel", {card}); }
};
REGISTER(RechargeSelectUIPanel);
