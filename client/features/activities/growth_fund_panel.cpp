/*
 * Shows the level rewards of a fund as rows, together with the offer to buy it. GetTimeLimitList
 * fills the rows through the ActivityRows base and then calls ShowFund, which also listens to the
 * player's OpenActivities record. ShowFund and OnClickBuy both take the offer from the row that
 * GetServerumber returns, while Arrange keeps rows with a server_umber out of the list.
 */
#include "core/texts/numbers.h"
#include "net/network_manager.h"
#include "records/activities.h"
#include "services/activities/activity_rows.h"
#include "tables/activity_rewards.h"
#include "tables/named.h"
#include "ui/items/consume_helper.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"

struct GrowthFundCellManifest {
  WIDGET(Text, conditionName);
  WIDGET(Rect, item);
  WIDGET(TriggerListener, gotoBtn);
  WIDGET(Rect, reachTrans);
};
class GrowthFundCell : public CellOf<GrowthFundCellManifest> {};
REGISTER(GrowthFundCell);

struct GrowthFundPanelManifest {
  WIDGET(Text, m_promptvip);  // who can buy it
  WIDGET(Text, m_promptBuy);  // the price
  WIDGET(Text, m_promptGet);  // the gains
  WIDGET(TriggerListener, m_getButton);
  WIDGET(LoopVerticalScrollView, m_NewActivityLVSV, GrowthFundCell);
};

// A fund that the player buys once for gold. It pays back when the player reaches certain levels.
class GrowthFundPanel : public ActivityRows<activity_template_9Loader> {
  OPERATION(GetTimeLimitList);
  HANDLER(OnClickGet);
  HANDLER(OnClickItemButton);
  HANDLER(OnClickBuy);

  void Init() override {
    ReadManifest(ui);
    UseRows(ui.m_NewActivityLVSV);
  }
  void Register() override { Listen<OpenActivities>(MainPlayer(), {this, &GrowthFundPanel::ShowFund}); }
  void GetTimeLimitList(int activity) {
    ShowRowsOf(activity);
    ShowFund();
  }

  void Arrange(NewActivityManage::Activities& parts) const override {  // leaves out the row that buys the fund
    // A part is removed only if its table row is found and has a server_umber above 0. Parts
    // without a row stay, and so does everything while no table is loaded.
    std::erase_if(parts, [this](const Ref<INewActvity>& part) {
      const auto row = loader_ ? loader_->GetActivityRow(part->ActivityKey) : nullptr;
      return row && row->server_umber > 0;
    });
  }
  void ShowRow(const Ref<LoopViewPoolCell>& cell, const INewActvity& part, const FundRow& row) override {
    const auto& its = cell.As<GrowthFundCell>()->ui;
    SetText(its.conditionName, row.activityName);
    const auto rewards = loader_->GetRewardByProf(part.ActivityKey);
    SetActive(its.item, !rewards.empty());
    // The cell has a single slot, so only the last of several rewards is shown. Without rewards
    // the slot is hidden.
    if (!rewards.empty()) ShowPrize(its.item->node, rewards.back());
    ShowClaim(part, its.gotoBtn, its.reachTrans);
  }
  static void ShowPrize(const Ref<Node>& slot, const ItemInfo& prize) {
    const int thing = prize.configid, count = prize.number;
    // The name carries the item's id to OnClickItemButton, which gets it back with KeyOf.
    slot->name = std::to_string(thing);
    // Silver goes through the money format; other items show the plain count, so 20 pieces read
    // "X20".
    ShowReward(slot, thing,
        "X" + (thing == Named::Silver ? GameItemUtil::FormatMoneyToString(count, 0) : std::to_string(count)));
    SetActive({slot, "star"}, false);
  }
  void OnClickGet(int, Ref<Node> button) { Claim(button); }
  void OnClickItemButton(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }

  // ---- buying the fund

  void ShowFund() {
    const auto fund = loader_ ? loader_->GetServerumber() : nullptr;
    // Entries 0 and 2 are read below, so at least three are needed. With fewer, the button is
    // hidden and the prompts are left alone.
    const bool isSold = fund && fund->activityBuy.size() > 2;
    SetActive(ui.m_getButton, isSold);
    if (!isSold) return;
    SetText(ui.m_promptvip, fund->activityBuy[0]);
    SetText(ui.m_promptBuy, fund->activityBuy[2]);
    SetText(ui.m_promptGet, loader_->GetGoldCount());
    // After the purchase the button stays visible but grey, and OnClickBuy relies on that grey
    // state to ignore further clicks.
    SetGrey(ui.m_getButton, OpenActivities::Find(MainPlayer(), shownActivity_)->data == "already buy");
  }
  void OnClickBuy(int, Ref<Node> button) {
    if (IsGrey(button)) return;
    // This is the same entry that ShowFund displays as the price, read as a number. The purchase
    // is sent only if no recharge popup is needed for it.
    const int price = loader_->GetServerumber()->activityBuy.Number(2);
    if (!GameItemUtil::ifNeedPopupRecharge(price, false)) Send(BuyFund{shownActivity_});
  }

  GrowthFundPanelManifest ui;
};
REGISTER(GrowthFundPanel);
