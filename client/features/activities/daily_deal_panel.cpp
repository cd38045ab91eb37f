/*
 * Shows one card per pack of an activity and turns a tap on its button into an order or a claim.
 * GetActivityList hands the activity to ShowRowsOf, and ShowRow fills a card from the deal, the
 * product that its rechargeId names and the part's status. OnCellBtnClick fetches the part again
 * through the button, so the status at the time of the tap decides: Init leads to an order,
 * anything else to Claim.
 */
#include "kits/shop/payment_orders.h"
#include "services/activities/activity_rows.h"
#include "tables/activity_rewards.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"

struct DailyDealPanelCellManifest {
  WIDGET(Text, nameText);      // the price
  WIDGET(Text, rechargeText);  // the gold that the player gets with it
  WIDGET(Text, costText);      // the pack's value
  WIDGET(Rect, vipLimit);      // hidden; a tap tells about the VIP level
  WIDGET(Rect, item);
  WIDGET(Rect, btnTrans);
  WIDGET(Text, rechargeBtnText);  // shown while the pack must be bought
  WIDGET(Text, getBtnText);       // shown when the player can take the pack
  WIDGET(Rect, reachTrans);
  WIDGET(Rect, bg1);  // the backgrounds alternate
  WIDGET(Rect, bg2);
  WIDGET(Rect, bg3);
};
class DailyDealPanelCell : public CellOf<DailyDealPanelCellManifest> {};
REGISTER(DailyDealPanelCell);

struct DailyDealPanelManifest {
  WIDGET(LoopHorizontalScrollView, m_LHSV, DailyDealPanelCell);
};

// Packs for real money, new every day. When the server reports the payment, the player can take the pack.
class DailyDealPanel : public ActivityRows<activity_template_14Loader> {
  OPERATION(GetActivityList);
  HANDLER(OnCellBtnClick);
  HANDLER(ClickItemShowTips);

  void Init() override {
    ReadManifest(ui);
    UseRows(ui.m_LHSV);
  }
  void OnStart() override { PaymentOrders::Forget(); }
  void GetActivityList(int activity) { ShowRowsOf(activity); }

  // The result is empty if the table has no row for the rechargeId. Both users test for that:
  // ShowRow leaves price and gold blank, OnCellBtnClick orders nothing.
  static Row<RechargePropCfg> ProductOf(const DailyDeal& deal) {
    return ConfigManager::Get<RechargePayCfgLoader>()->GetConfigByRechargeID(deal.rechargeId);
  }

  void ShowRow(const Ref<LoopViewPoolCell>& cell, const INewActvity& part, const DailyDeal& deal) override {
    const auto& its = cell.As<DailyDealPanelCell>()->ui;
    const auto product = ProductOf(deal);
    SetText(its.nameText,
        product ? GameItemUtil::GetLanguageThenFormat("text_ui_acitvity_11", {NumberText(product->PayMoney)}) : "");
    SetText(its.rechargeText, product ? product->Gold : "");
    SetText(its.costText, deal.giftNum);
    ShowRewards(its.item, ForPlayer(deal.itemInfoList));
    SetActive(its.vipLimit, false);
    SetActive(its.btnTrans, part.Status == NewActivityStatus::Init || part.Status == NewActivityStatus::Suc);
    SetActive(its.reachTrans, part.Status == NewActivityStatus::Completed);
    SetActive(its.rechargeBtnText, part.Status == NewActivityStatus::Init);
    SetActive(its.getBtnText, part.Status == NewActivityStatus::Suc);
    const auto place = std::ranges::find(activityList_, part.ActivityKey, &INewActvity::ActivityKey);
    // The place in activityList_ picks the background, and ground counts down to 0 at the chosen
    // one. For place 4 it starts at 1, so bg1 sees 1, bg2 sees 0 and is shown, and bg3 sees -1.
    for (auto ground = (place - activityList_.begin()) % 3; const auto& bg : {its.bg1, its.bg2, its.bg3})
      SetActive(bg, ground-- == 0);
  }

  void OnCellBtnClick(int, Ref<Node> button) {
    const Ref<INewActvity> part = PartAt(button);
    const auto deal = part && loader_ ? loader_->GetActivityRow(part->ActivityKey) : nullptr;
    if (!deal) return;
    if (part->Status != NewActivityStatus::Init) return Claim(button);
    const auto product = ProductOf(*deal);
    if (!product) return;
    // This comes after the claim branch, so the level only holds back buying. With a vipLimit of
    // 3, level 2 gets the message and level 3 may order.
    if (MainPlayer()->Get(prop::VIPLevel) < deal->vipLimit)
      return GameItemUtil::ShowSystemMessageByLanguage("text_activity_10014_1", {deal->vipLimit});
    PaymentOrders::Order(product, node);
  }
  void ClickItemShowTips(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }

  DailyDealPanelManifest ui;
};
REGISTER(DailyDealPanel);
