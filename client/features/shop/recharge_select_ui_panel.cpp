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
    constexpr int accumulated = 21017;
    const bool isReview = GameInfoManager::IsVerifyClient();  // by a store, which wants no investments
    for (Page* page : {&rechargeTab, &vipTab, &vipInvest, &monthInvest})
      SetActive(
          page->tab, FindClass(page->panels.front()) && !(isReview && (page == &vipInvest || page == &monthInvest)));
    const auto menu = ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(accumulated);
    SetActive(extraBtn.tab,
        FindClass(extraBtn.panels.front()) && menu && menu->ShowInActivityList == ActivityPos::Recharge &&
            NewActivityManage::IsActivityOpen(accumulated));
    TabHost::OnStart();
  }
  void SelectRecharge() { ShowPage("RechargeMainUIPanel"); }
  void SelectVip() { ShowPage("VIPMainUIPanel"); }
  void SelectVipIndex(int card) { ShowPage("VIPMainUIPanel", {card}); }
};
REGISTER(RechargeSelectUIPanel);
