#include "net/network_manager.h"
#include "records/activities.h"
#include "services/activities/activity_page.h"
#include "tables/activity_rewards.h"
#include "ui/items/consume_helper.h"

struct GrowthFundCellManifest {
  WIDGET(Text, conditionName);
  WIDGET(Rect, item);
  WIDGET(TriggerListener, gotoBtn);
  WIDGET(Rect, reachTrans);
};
class GrowthFundCell : public CellOf<GrowthFundCellManifest> {};
REGISTER(GrowthFundCell);

struct GrowthFundPanelManifest {
  WIDGET(Text, m_promptvip);  // for whom it is,
  WIDGET(Text, m_promptBuy);  // what it costs,
  WIDGET(Text, m_promptGet);  // and what comes of it
  WIDGET(TriggerListener, m_getButton);
};

// A fund that is bought once with gold. It pays back with the player's levels.
class GrowthFundPanel : public ActivityPage<activity_template_9Loader, GrowthFundCell> {
  HANDLER(Claim);
  GrowthFundPanelManifest ui;

  void Init() override {
    ActivityPage::Init();
    ReadManifest(ui);
  }
  void Register() override {
    ActivityPage::Register();
    Listen<OpenActivities>(MainPlayer(), {this, &GrowthFundPanel::ShowMore});
  }

  bool IsListed(const FundRow& row) const override { return row.server_umber < 1; }
  void ShowRow(GrowthFundCell& cell, const INewActvity& part, const FundRow& row) override {
    SetText(cell.ui.conditionName, row.activityName);
    const auto rewards = Table()->GetRewardByProf(part.ActivityKey);
    SetActive(cell.ui.item, !rewards.empty());
    if (!rewards.empty())
      ShowItem(cell.ui.item, FindLook(rewards.back().configid), Format("X{0}", {rewards.back().number}));
    ShowClaim(part, cell.ui.gotoBtn, cell.ui.reachTrans);
  }

  bool IsBought() const { return OpenActivities::Find(MainPlayer(), Activity())->data == "already buy"; }
  void ShowMore() override {
    const auto fund = Table() ? Table()->GetServerumber() : nullptr;
    SetActive(ui.m_getButton, bool(fund));
    if (!fund || fund->activityBuy.size() < 3) return;
    SetText(ui.m_promptvip, fund->activityBuy[0]);
    SetText(ui.m_promptBuy, fund->activityBuy[2]);
    SetText(ui.m_promptGet, Table()->GetGoldCount());
    const bool isBought = IsBought();
    SetGrey(ui.m_getButton, isBought);
    ui.m_getButton->AddEventListener(PointerKind::Click,
        {this, [isBought, activity = Activity(), price = fund->activityBuy.Number(2)](int, Ref<Node>) {
      if (!isBought && !GameItemUtil::ifNeedPopupRecharge(price, false)) Send(BuyFund{activity});
    }});
  }
};
REGISTER(GrowthFundPanel);
