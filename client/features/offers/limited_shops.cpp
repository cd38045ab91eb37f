// Things for gold, for some days: those of one activity as a page, and all that are on sale as a shop.
#include "records/player_records.h"
#include "services/activities/activity_page.h"
#include "services/activities/limited_offer.h"
#include "ui/items/item_slot.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/shop.h"
#include "ui/text/time_left.h"

// The first price is what the player pays, the second what it cost before: {60, 100} shows 60 and,
// as the old price, 100. With a single price the old one is cleared, or a reused cell would keep
// that of another offer.
static void ShowPrices(WidgetOf<Text> now, WidgetOf<Text> before, const ShopOffer& offer) {
  SetText(now, offer.limiteShopPrice.Number(0));
  SetText(before,
      offer.limiteShopPrice.size() > 1
          ? GameItemUtil::GetLanguageThenFormat("offer_price_before", {offer.limiteShopPrice[1]})
          : "");
}
// No value means that there is no limit, which gives an empty text rather than a 0. Counts below
// zero are shown as 0.
static std::string CountText(const char* key, std::optional<int> left) {
  return left ? GameItemUtil::GetLanguageThenFormat(key, {std::max(*left, 0)}) : "";
}

// The level is mentioned only together with a VIP level: 30 and 2 give "level 30 or the badge of
// VIP 2", 1 and 2 just the badge, and 30 and 0 nothing at all.
static std::string AsksFor(int level, int vip) {  // either will do
  if (vip <= 0) return "";
  const std::string badge = GameItemUtil::GetLanguage("text_VIPLevel" + std::to_string(vip));
  return level > 1 ? GameItemUtil::GetLanguageThenFormat("offer_level_or", {level, badge}) : badge;
}

struct TimeLimitShopUICellManifest {
  WIDGET(Rect, item);
  WIDGET(Text, itemName);
  WIDGET(Text, itemDiscount);
  WIDGET(Text, itemOrigial);
  WIDGET(Text, itemPersonRemain);
  WIDGET(Text, itemServerRemain);
  WIDGET(Text, vipTitle);
  WIDGET(TriggerListener, gotoBtn);
  WIDGET(TriggerListener, exchargeBtn);
  WIDGET(Rect, getImage);
};
class TimeLimitShopUICell : public CellOf<TimeLimitShopUICellManifest> {};
REGISTER(TimeLimitShopUICell);

// Whether the button works is settled when the row is drawn, not on the click, so the row must be
// drawn again when the answer may have changed. Activity and key are copied, so the handler
// doesn't depend on the offer it was made from.
static void SellOffer(const Ref<TriggerListener>& button, const INewActvity& offer, bool isGrey) {
  SetGrey(button, isGrey);
  button->AddEventListener(PointerKind::Click,
      {button.get(), [activity = offer.ActivityID, key = offer.ActivityKey, isGrey](int, Ref<Node>) {
    if (!isGrey) NewActivityManage::GetNewActivityGift(activity, key);
  }});
}

class TimeLimitShopUIPanel : public ActivityPage<activity_template_6Loader, TimeLimitShopUICell> {
  HANDLER(OnClickRechargeButton);

  void Register() override {
    ActivityPage::Register();
    // The gold decides which button a row shows, so each change of it draws the rows again.
    Listen(MainPlayer(), prop::GoldCoin, {this, &TimeLimitShopUIPanel::ShowRows});
  }

  void ShowRow(TimeLimitShopUICell& cell, const INewActvity& part, const ShopOffer& offer) override {
    auto& its = cell.ui;
    // The list for this player may be empty; the item is then hidden and its name cleared.
    // Otherwise the last entry is the one shown.
    const auto goods = ForPlayer(offer.itemInfoList);
    SetActive(its.item, !goods.empty());
    if (!goods.empty()) ShowItem(its.item, goods.back().configid, goods.back().number);
    SetText(its.itemName, goods.empty() ? "" : GetLanguageText(Format("name_{0}", {goods.back().configid})));
    ShowPrices(its.itemDiscount, its.itemOrigial, offer);
    SetText(its.itemPersonRemain, CountText("text_activityshop_personlimit", LeftForPlayer(part)));
    SetText(its.itemServerRemain, CountText("text_activityshop_serverlimit", LeftForAll(part)));
    SetText(its.vipTitle, AsksFor(offer.limiteShopGrade.Number(0), offer.limiteShopGrade.Number(1)));

    // Whoever can't pay for it, or can't have it yet, is led to where gold comes from, unless it is sold out.
    const bool isBought = part.Status == NewActivityStatus::Completed, isSoldOut = LeftForAll(part).value_or(1) <= 0;
    // An offer without a limit for all counts as having 1 left, so it is never sold out. With a
    // price of 100 and 80 gold, the player is led to the recharge; if the offer is sold out or the
    // activity is over, the buy button stays instead.
    const bool lacksGold = !isSoldOut && !INewActvity::IsOver(Activity()) &&
        (part.Status == NewActivityStatus::Init ||
            MainPlayer()->GetPropLong(prop::GoldCoin) < offer.limiteShopPrice.Number(0));
    SellOffer(its.gotoBtn, part, !CanBuy(part, offer));
    // Exactly one of the three is visible: getImage once bought, else exchargeBtn if gold or the
    // right to buy is lacking, else gotoBtn, grey if it can't be bought.
    SetActive(its.gotoBtn, !isBought && !lacksGold);
    SetActive(its.exchargeBtn, !isBought && lacksGold);
    SetActive(its.getImage, isBought);
  }
  void OnClickRechargeButton(int, Ref<Node>) { OpenPanel(SeeRecharge{}); }
};
REGISTER(TimeLimitShopUIPanel);

struct TimeLimitShopCellManifest {
  WIDGET(Rect, item);
  WIDGET(Text, name);
  WIDGET(Text, itemDiscount);
  WIDGET(Text, itemOrigial);
  WIDGET(Text, Time);
  WIDGET(TriggerListener, buyBtnImage);
  WIDGET(Rect, getImage);
};
class TimeLimitShopCell : public CellOf<TimeLimitShopCellManifest> {};
REGISTER(TimeLimitShopCell);

struct TimeLimitShopPanelManifest {
  WIDGET(LoopHorizontalScrollView, m_LHSV, TimeLimitShopCell);
};

class TimeLimitShopPanel : public UIBase {
  TimeLimitShopPanelManifest ui;
  ListRows<LimitedOffer> offers_;

  void Init() override {
    ReadManifest(ui);
    offers_.Use(ui.m_LHSV, {this, &TimeLimitShopPanel::ShowOffer});
  }
  void OnStart() override {
    // Opens the list empty, and ShowOffers then fills it. Later changes go through ShowOffers
    // alone.
    offers_.Open({});
    ShowOffers();
  }
  // Offers can come and go with their activities, so the whole list is collected again and not
  // just redrawn.
  void Register() override { Listen(GameEventTypes::ActivityStatusChange, {this, &TimeLimitShopPanel::ShowOffers}); }

  void ShowOffers() { offers_.Show(LimitedOffers(ActivityPos::TimeLimitShop)); }
  void ShowOffer(Ref<LoopViewPoolCell> cell, const LimitedOffer& offer) {
    const auto& [part, row] = offer;
    auto& its = cell.As<TimeLimitShopCell>()->ui;
    ShowFirst(its.item, its.name, ForPlayer(row->itemInfoList));
    ShowPrices(its.itemDiscount, its.itemOrigial, *row);
    ShowTimeLeft(its.Time, ServerTimeIn(GameItemUtil::GetRemainTimeByActID(part->ActivityID)));
    SellOffer(its.buyBtnImage, *part, MainPlayer()->GetPropLong(prop::GoldCoin) < row->limiteShopPrice.Number(0));
    // Bought offers show getImage in place of the button; offers in any other status but Suc show
    // neither.
    SetActive(its.buyBtnImage, part->Status == NewActivityStatus::Suc);
    SetActive(its.getImage, part->Status == NewActivityStatus::Completed);
  }
};
REGISTER(TimeLimitShopPanel);
