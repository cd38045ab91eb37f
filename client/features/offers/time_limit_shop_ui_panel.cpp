/*
 * Sells the parts of a single activity in a vertical list. GetTimeLimitList is the way in: it
 * stores the activity and its parts, shows time, picture and labels, sizes the list and follows
 * the activity. From then on an index into activityList_ ties everything together: the list asks
 * for cells by it, LimitShopUpdateCallBack turns a changed part into it, and OnClickExchange gets
 * it back from the button. The order of activityList_ must therefore not change while its rows are
 * shown.
 */
#include "base/log.h"
#include "core/texts/numbers.h"
#include "services/activities/activity_time.h"
#include "services/activities/followed_activity.h"
#include "services/activities/limited_offer.h"
#include "tables/named.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/openings/shop.h"

struct TimeLimitShopUICellManifest {
  WIDGET(Image, gotoBtn);
  WIDGET(Image, exchargeBtn);
  WIDGET(Rect, vipTitle);
  WIDGET(Rect, getImage);
  WIDGET(Rect, overdueImage);  // always hidden
  WIDGET(Text, itemNum);
  WIDGET(Text, itemOrigial);
  WIDGET(Text, itemDiscount);
  WIDGET(Text, itemPersonRemain);
  WIDGET(Text, itemServerRemain);
  WIDGET(Rect, item);
};
class TimeLimitShopUICell : public CellOf<TimeLimitShopUICellManifest> {};
REGISTER(TimeLimitShopUICell);

struct TimeLimitShopUIPanelManifest {
  WIDGET(LoopVerticalScrollView, VerticalScrollView, TimeLimitShopUICell, "VerticalScrollView");
  WIDGET(Text, time, "over_propet/time");
  WIDGET(SImage, bg, "bg");
};

// Items of one activity for gold, on sale for some days. Players who can't pay are led to the purchase of gold.
class TimeLimitShopUIPanel : public UIBase {
  OPERATION(GetTimeLimitList);
  HANDLER(OnClickExchange);
  HANDLER(OnClickRechargeButton);
  HANDLER(OnClickItemButton);

  TimeLimitShopUIPanelManifest ui;
  FollowedActivity followed_;
  int curActivityID_ = 0;
  // A copy made by GetTimeLimitList, so that rows keep their indices even if the list it was taken
  // from changes.
  NewActivityManage::Activities activityList_;

  void Init() override {
    ReadManifest(ui);
    ui.VerticalScrollView->SetHandler({this, &TimeLimitShopUIPanel::TimeLimitShopShowHandeler});
  }
  void Register() override {
    // Gold decides whether a row offers the purchase or leads to more gold, so a change of it can
    // affect all rows.
    Listen(MainPlayer(), prop::GoldCoin, {this, [this] { ui.VerticalScrollView->Refresh(); }});
  }
  void UnRegister() override { followed_.Stop(); }

  void GetTimeLimitList(int activity) {
    curActivityID_ = activity;
    const auto parts = NewActivityManage::GetSubActivityInfoS(activity);
    // An activity without parts gives an empty list instead of a null one, and the code below
    // needs no further check.
    activityList_ = parts ? *parts : NewActivityManage::Activities();
    ShowActivityTime(ui.time, activity);
    const auto menu = ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(activity);
    SetPhoto(ui.bg, menu ? menu->Photo : "");
    // Labels in the scene count from 1 and the words from 0, so TextWord[0] goes to "label1".
    // Without a menu entry the loop doesn't run and the labels keep their text.
    for (size_t i = 0; menu && i < menu->TextWord.size(); ++i)
      SetText({node, Format("label{0}", {i + 1})}, menu->TextWord[i]);
    // An empty list is logged but is no reason to stop: the list is then resumed with 0 rows.
    if (activityList_.empty()) LogError("activity list count <= 0");
    ui.VerticalScrollView->Resume(int(activityList_.size()));
    // Begins last, when activityList_ already holds the parts that the callback searches.
    followed_.Begin(activity, {this, &TimeLimitShopUIPanel::LimitShopUpdateCallBack});
  }
  void LimitShopUpdateCallBack(ActivityUpdateType change, Ref<INewActvity> part, int) {
    if (change != ActivityUpdateType::Update) return;
    // Parts are compared by reference. One that isn't in the list is ignored.
    const auto place = std::ranges::find(activityList_, part);
    if (place != activityList_.end()) ui.VerticalScrollView->Change(int(place - activityList_.begin()));
  }

  void TimeLimitShopShowHandeler(Ref<LoopViewPoolCell> cell, int index) {
    // An index past the end gives a null part. That, an activity without a table and a part
    // without a row in it all end with a hidden cell.
    const Ref<INewActvity> part = index < int(activityList_.size()) ? activityList_[size_t(index)] : nullptr;
    const auto table = FindActivity<activity_template_6Loader>(curActivityID_);
    const auto offer = part && table ? table->GetActivityRow(part->ActivityKey) : nullptr;
    SetActive(cell, bool(offer));  // otherwise the cell would sell what another one shows
    if (!offer) return;
    const auto& its = cell.As<TimeLimitShopUICell>()->ui;
    cell->node->name = std::to_string(part->ActivityKey);
    for (const auto& [thing, count, sex] : ForPlayer(offer->itemInfoList)) {
      its.item->node->name = std::to_string(thing);
      // The slot gets an empty count because the amount has its own text, itemNum.
      ShowReward(its.item->node, thing, "");
      SetText({its.item->node, "Text"}, GetLanguageText(Format("name_{0}", {thing})));
      SetText(
          its.itemNum, thing == Named::Silver ? GameItemUtil::FormatMoneyToString(count, 0) : std::to_string(count));
    }
    // Entry 0 of the price is the one to pay, entry 1 the original one. The VIP level is entry 1
    // of the grade, and the title is hidden when it is 0.
    const int price = offer->limiteShopPrice.Number(0), vip = offer->limiteShopGrade.Number(1);
    SetText(its.itemDiscount, price);
    SetText(its.itemOrigial, offer->limiteShopPrice.Number(1));
    SetActive(its.vipTitle, vip > 0);
    SetText({its.vipTitle->node, "Text"}, GetLanguageText(Format("text_VIPLevel{0}", {vip})));

    // No value means that there is no limit for the whole server, and the text stays empty. A
    // value of 0 is still a limit and is shown as such, since the test below asks for the presence
    // of a value and not for its size.
    const std::optional<int> left = LeftForAll(*part);
    SetText(its.itemPersonRemain,
        GameItemUtil::GetLanguageThenFormat("text_activityshop_personlimit", {LeftForPlayer(*part)}));
    SetText(its.itemServerRemain,
        left ? GameItemUtil::GetLanguageThenFormat("text_activityshop_serverlimit", {*left}) : "");
    // These two choose one of three widgets. A bought part shows getImage. Otherwise a part with
    // status Init, or a price of 100 against 80 gold, shows exchargeBtn, and the rest show
    // gotoBtn.
    const bool isBought = part->Status == NewActivityStatus::Completed,
               mustTopUp = part->Status == NewActivityStatus::Init || MainPlayer()->GetPropLong(prop::GoldCoin) < price;
    its.gotoBtn->node->name = std::to_string(index);  // content finds the button by this name
    // Enough gold alone doesn't make the button usable. If CanBuy refuses, the button is visible
    // but grey, and OnClickExchange ignores it.
    SetGrey(its.gotoBtn, !CanBuy(*part, *offer));
    SetActive(its.gotoBtn, !isBought && !mustTopUp);
    SetActive(its.exchargeBtn, !isBought && mustTopUp);
    SetActive(its.getImage, isBought);
    SetActive(its.overdueImage, false);
  }

  // The index is checked on both sides before activityList_ is read, so a button that belongs to
  // no row does nothing.
  void OnClickExchange(int, Ref<Node> button) {
    const int index = ui.VerticalScrollView->GetIndex(button);
    if (index >= 0 && index < int(activityList_.size()) && !IsGrey(button))
      NewActivityManage::GetNewActivityGift(curActivityID_, activityList_[size_t(index)]->ActivityKey);
  }
  void OnClickRechargeButton() { OpenPanel(SeeRecharge{}); }
  void OnClickItemButton(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }
};
REGISTER(TimeLimitShopUIPanel);
