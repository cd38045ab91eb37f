/*
 * Shows a row of gifts whose price is paid back later, with the details, picture or model and buy
 * button of the chosen one. OnStart takes the list from the manager and ShowGift draws the gift at
 * currentIndex_; choosing another gift moves the index and draws again. SetButtonChange handles
 * the button, the level hint and the countdown, and also runs alone when the chosen part is
 * updated. Chosen needs a list and an index below Count, so its callers check these first, mostly
 * through ChosenRow.
 */
#include "kits/activities/showcase.h"
#include "net/network_manager.h"
#include "records/activities.h"
#include "services/activities/new_activity_manage.h"
#include "tables/activity_shows.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/consume_helper.h"
#include "ui/items/reward_cell.h"
#include "ui/items/tips_util.h"
#include "ui/motion/simple_tween.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

class ZeroYuanCell : public RewardCell {};
REGISTER(ZeroYuanCell);

struct ZeroYuanGiftPanelManifest {
  WIDGET(Rect, m_giftList);  // the gifts, each with "button/select" and "button/Text"
  WIDGET(Text, m_level);
  WIDGET(Text, m_name);
  WIDGET(Text, m_backTime);
  WIDGET(Text, m_backMoney);
  WIDGET(SImage, m_MoneyIcon);
  WIDGET(Text, m_MoneyNum);
  WIDGET(LoopHorizontalScrollView, m_LHSV, ZeroYuanCell);
  WIDGET(SimpleTween, m_SimpleTween);  // lets pictures and items float a little
  WIDGET(Rect, effectTrans);
  WIDGET(SImage, m_icon);
  WIDGET(RenderRotation, m_render);
  WIDGET(Rect, GetBtn);
  WIDGET(Text, GetBtnText);
  WIDGET(Text, time);
  WIDGET(Text, needhint);
};

// Items that the player buys with gold, and gets the gold back after some days. Some cost nothing.
class ZeroYuanGiftPanel : public UIBase {
  HANDLER(OnExitBtnClick);
  HANDLER(OnSelectBtnClick);
  HANDLER(OnItemsClick);
  HANDLER(OnBuyBtnClick);
  static constexpr int gifts = 1007, opening = 8000084;
  ZeroYuanGiftPanelManifest ui;
  Showcase showcase_;
  Row<NewActivityManage::Activities> activityList_;  // the manager's own list; empty once the activities are over
  size_t currentIndex_ = 0;
  std::vector<ItemInfo> curItems_;

  void Init() override {
    ReadManifest(ui);
    ui.m_LHSV->SetHandler({this, &ZeroYuanGiftPanel::OnItemShowHandle});
  }
  void OnStart() override {
    activityList_ = NewActivityManage::GetSubActivityInfoS(gifts);
    if (!activityList_) return;
    currentIndex_ = 0;
    showcase_ = Showcase();  // the player may hold another weapon now
    ShowGift();
    PlayUIEffect(opening, ui.effectTrans, SortTypeEnum::FRONT, true);
  }
  void OnClose() override {
    StopUIEffect(opening, ui.effectTrans);
    ClearRenderTexture();
  }
  // Built anew for each call, but from the same object and method, so that unregistering names the
  // callback that was registered.
  NewActivityManage::ActivityUpdateCallBack Callback() { return {this, &ZeroYuanGiftPanel::RefreshCallBack}; }
  void Register() override { NewActivityManage::RegActivityUpdateCallBack(gifts, Callback()); }
  void UnRegister() override { NewActivityManage::UnRegActivityUpdateCallBack(gifts, Callback()); }
  void RefreshCallBack(ActivityUpdateType type, Ref<INewActvity> changed, int) {
    if (type != ActivityUpdateType::Update || !changed || currentIndex_ >= Count()) return;
    // Updates of other gifts change nothing on display, since only the chosen one has its status
    // shown.
    if (changed->ActivityKey == Chosen().ActivityKey) SetButtonChange();
  }

  size_t Count() const { return activityList_ ? activityList_->size() : 0; }
  const INewActvity& Chosen() const { return *activityList_->at(currentIndex_); }
  static Ref<activity_template_58Loader> Table() { return FindActivity<activity_template_58Loader>(gifts); }
  Row<PaidBackGift> ChosenRow() const {
    return Table() && currentIndex_ < Count() ? Table()->GetActivityRow(Chosen().ActivityKey) : nullptr;
  }

  void ShowGift() {
    for (auto& gift : ShowChildren(ui.m_giftList->node, int(Count()))) {
      // The place among the children is also the index into activityList_, and OnSelectBtnClick
      // relies on the same match.
      const size_t i = size_t(gift->SiblingIndex());
      SetActive({gift, "button/select"}, i == currentIndex_);
      SetText({gift, "button/Text"}, GetLanguageText(Format("text_{0}_2", {activityList_->at(i)->ActivityKey})));
    }
    const auto row = ChosenRow();
    if (!row) return;
    const int id = Chosen().ActivityKey;
    SetText(ui.m_level, GetLanguageText(Format("text_{0}_1", {id})));
    SetText(ui.m_name, GetLanguageText(Format("text_{0}_2", {id})));
    SetText(ui.m_backTime, GameItemUtil::GetLanguageThenFormat("text_1007_3", {row->waitTime}));
    // Gifts with a price and free ones differ in this text, in the money icon and in the label of
    // the button.
    SetText(ui.m_backMoney,
        GameItemUtil::GetLanguageThenFormat(row->costMoney > 0 ? "text_1007_4" : "text_1007_6", {row->backMoney}));
    SetText(ui.m_MoneyNum, row->backMoney);
    SetPhoto(ui.m_MoneyIcon, row->costMoney > 0 ? "20882001" : "20882002");
    SetText(ui.GetBtnText, GetLanguageText(row->costMoney < 1 ? "FirstRecharge02" : "Button_tips_12"));
    // Must be set before Resume, because OnItemShowHandle and OnItemsClick take the items from it
    // by index.
    curItems_ = ForPlayer(row->itemInfoList);
    ui.m_LHSV->Resume(int(curItems_.size()));
    SetButtonChange();

    using enum UIMODEL_SHOWTYPE;
    const bool isPicture = row->model.showType == PHOTO;
    SetActive(ui.m_icon, isPicture);
    // The render view starts hidden and is left to the showcase, which is called for types other
    // than PHOTO and FACTION. For FACTION neither view nor icon is shown.
    SetActive(ui.m_render, false);
    if (isPicture) SetPhoto(ui.m_icon, ForPlayer(row->model));
    else if (row->model.showType != FACTION) showcase_.Show(ui.m_render, row->model, uiName, Vec3(0));
    ui.m_SimpleTween->SetEnabled(isPicture || row->model.showType == MODEL || row->model.showType == EFFECT);
  }
  void OnItemShowHandle(Ref<LoopViewPoolCell> cell, int index) {
    cell.As<ZeroYuanCell>()->Show(curItems_.at(size_t(index)));
  }
  void OnItemsClick(int, Ref<Node> cell) {
    const int index = ui.m_LHSV->GetIndex(cell);
    if (index >= 0) TipsUtil::OnlyShowTipsByID(curItems_[size_t(index)].configid);
  }
  void OnExitBtnClick() { Close(); }
  void OnSelectBtnClick(int, Ref<Node> button) {
    const auto index = size_t(PlaceInRow(ui.m_giftList, button));
    // A negative place turns into a huge size_t and fails the check against Count. The exchange
    // stores the new index and returns the old one, so clicking the chosen gift again doesn't
    // redraw it.
    if (index < Count() && std::exchange(currentIndex_, index) != index) ShowGift();
  }

  // Shows the missing levels, the end of the sale, or the time until the gold comes back.
  void SetButtonChange() {
    const auto row = ChosenRow();
    if (!row) return;
    // With a required level of 30 and a player at 25, 5 levels are missing: the hint appears and
    // the button stays hidden. At 0 or below it is the other way round, provided the gift is still
    // at Init.
    const int missing = row->level - MainPlayer()->Get(prop::Level);
    const auto status = Chosen().Status;
    SetActive(ui.needhint, missing > 0);
    if (missing > 0) SetText(ui.needhint, GameItemUtil::GetLanguageThenFormat("text_1007_5", {missing}));
    SetActive(ui.GetBtn, missing <= 0 && status == NewActivityStatus::Init);
    // All gifts share this text, so a countdown left by the last one must end before another state
    // is shown.
    StopTime(ui.time);
    const DateTime now = ServerTimeManager::GetCurrDateTime();
    if (status == NewActivityStatus::Suc) {
      // The two steps add up to the moment when the gold comes back: 1000 and 500 give 1500 in
      // server time.
      const DateTime back = ServerTimeManager::ConvertDoubleToDateTime(Chosen().Cur_step + Chosen().Total_step);
      SetActive(ui.time, now < back);
      if (now < back)
        ShowTimeLeft(ui.time, back, {.onOver = {this, [this] { SetActive(ui.time, false); }}, .write = DaysAndHours});
      // A gift waiting for its gold no longer depends on the end of the sale, so the rest is
      // skipped.
      return;
    }
    const auto info = INewActvity::GetOpenInfo(gifts);
    const bool isSold = status == NewActivityStatus::Init && info && now < info->endTime;
    SetActive(ui.time, isSold);
    if (isSold) {
      TimeLook look = ActivityTime;
      look.onOver = {this, &ZeroYuanGiftPanel::EndSale};
      // If the sale ends while the panel is open, EndSale runs from the countdown. If it was over
      // already, the branch below calls it at once to take back the button shown above. Without
      // open info the button stays as it was set.
      ShowTimeLeft(ui.time, info->endTime, look);
    } else if (status == NewActivityStatus::Init && info) EndSale();
  }
  void EndSale() {
    SetActive(ui.GetBtn, false);
    SetActive(ui.time, false);
  }
  void OnBuyBtnClick() {
    const auto row = ChosenRow();
    // Nothing is sent if the price calls for the recharge popup. The panel itself changes only
    // when RefreshCallBack receives the updated part.
    if (row && !GameItemUtil::ifNeedPopupRecharge(row->costMoney, false))
      Send(BuyOnLoan{.activity = gifts, .part = Chosen().ActivityKey});
  }
};
REGISTER(ZeroYuanGiftPanel);
