/*
 * Shows the gifts of an activity day by day, with the contents of the selected one and a button to
 * claim it. OnStart copies the list of days and chooses one; TurnPage then draws the page and
 * ShowSelectDayInfo the gift. The selection is an index over the whole list, while the slots only
 * know their place on the page, so the methods convert between the two through `curPage_`. A claim
 * is a request, and RefreshCallBack redraws the day when its state changes.
 */
#include "figures/render_texture_manager.h"
#include "figures/style_pose.h"
#include "kits/activities/showcase.h"
#include "services/activities/followed_activity.h"
#include "things/things.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/reward_cell.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"

class SevenDailyActiveCell : public RewardCell {};
REGISTER(SevenDailyActiveCell);

struct SevenDailyActivePanelManifest {
  WIDGET(Rect, m_days);  // contains seven slots
  WIDGET(SImage, m_icon);
  WIDGET(Text, m_name);
  WIDGET(Text, m_desc);
  WIDGET(LoopHorizontalScrollView, m_LHSV, SevenDailyActiveCell);  // the rewards of the selected day
  WIDGET(TriggerListener, GetBtn);
  WIDGET(RenderRotation, m_render);
  WIDGET(RenderRotation, m_factionrender);
  WIDGET(TriggerListener, leftBtn);
  WIDGET(TriggerListener, rightBtn);
  WIDGET(Rect, effectPos);
};

// A gift for each of the first days of a player, seven per page, and the contents of the selected gift. May be opened
// with a day.
class SevenDailyActivePanel : public UIBase {
  HANDLER(OnExitClick);
  HANDLER(OnGetBtnClick);
  HANDLER(OnDaysClick);
  HANDLER(OnItemsClick);
  // `perPage` must match the number of slots in m_days, because the place of a slot is turned into
  // a day with it.
  static constexpr int m_actID = 1002, perPage = 7;

  SevenDailyActivePanelManifest ui;
  FollowedActivity followed_;
  Showcase showcase_;
  Ref<activity_template_7Loader> template7Loader_;
  NewActivityManage::Activities activityList_;
  // Both count from 0. Day index 9 is on page 1 at place 2, as 9 = 2 + 1 * 7. Turning the page
  // doesn't change `currentIndex_`.
  int currentIndex_ = 0, curPage_ = 0;
  std::vector<ItemInfo> curItems_;  // for the selected day

  void Init() override {
    ReadManifest(ui);
    template7Loader_ = FindActivity<activity_template_7Loader>(m_actID);
    ui.m_LHSV->SetHandler({this, &SevenDailyActivePanel::OnRewardItemShow});
    SetBtnClick(ui.leftBtn, {this, [this] { TurnPage(-1); }});
    SetBtnClick(ui.rightBtn, {this, [this] { TurnPage(1); }});
  }
  void OnExitClick() { Close(); }
  void OnStart() override {
    const auto days = NewActivityManage::GetSubActivityInfoS(m_actID);
    activityList_ = days ? *days : NewActivityManage::Activities();
    // The order matters: the index is searched in the new list, the page follows from the index,
    // and TurnPage(0) draws that page without moving.
    currentIndex_ = GetCurrentIndex();
    curPage_ = currentIndex_ / perPage;
    TurnPage(0);
    ShowSelectDayInfo();
  }
  void Register() override { followed_.Begin(m_actID, {this, &SevenDailyActivePanel::RefreshCallBack}); }
  void UnRegister() override { followed_.Stop(); }
  void OnClose() override {
    RenderTextureManager::ClearMultiRender(uiName);
    showcase_ = Showcase();  // the player may hold another weapon next time
  }

  // A given day counts from 1 and wins if it is in the list. Otherwise the first gift that can be
  // claimed is taken, then the first that isn't reached yet, then day 0. For Completed, Init, Suc
  // the result is 2, since the whole list is searched for Suc before Init.
  int GetCurrentIndex() const {
    if (const auto [day] = Given<int>(); day >= 1 && day <= int(activityList_.size())) return day - 1;
    for (const NewActivityStatus status : {NewActivityStatus::Suc, NewActivityStatus::Init})
      for (size_t day = 0; day < activityList_.size(); ++day)
        if (activityList_[day]->Status == status) return int(day);
    return 0;
  }
  // Gives null past the end of the list or without a table, and the callers then draw nothing. A
  // negative `day` isn't caught, so callers must not pass one.
  Row<ConditionRow> RowOf(int day) const {
    return template7Loader_ && day < int(activityList_.size())
        ? template7Loader_->GetActivityRow(activityList_[size_t(day)]->ActivityKey)
        : nullptr;
  }
  void RefreshCallBack(ActivityUpdateType change, Ref<INewActvity> part, int) {
    if (change != ActivityUpdateType::Update) return;
    for (int day = 0; day < int(activityList_.size()); ++day) {
      if (activityList_[size_t(day)]->ActivityKey != part->ActivityKey) continue;
      // A day on another page has no slot now and is drawn when its page is turned to. The button
      // belongs to the selected day, whichever page is open.
      if (day / perPage == curPage_) ChangeOneDay(day % perPage);
      if (day == currentIndex_) SetButtonChange();
    }
  }

  // ---- the days

  void TurnPage(int by) {
    curPage_ += by;
    SetActive(ui.leftBtn, curPage_ > 0);
    SetActive(ui.rightBtn, curPage_ + 1 < int(activityList_.size()) / perPage);
    for (int place = 0; place < ui.m_days->node->ChildCount(); ++place) ChangeOneDay(place);
    ShowSelectFrame();
  }
  void ChangeOneDay(int place) {
    const int day = place + curPage_ * perPage;
    const auto row = RowOf(day);
    // A place without a day keeps its former contents.
    if (!row) return;
    const Ref<Node> its = ui.m_days->node->Child(place);
    const INewActvity& part = *activityList_[size_t(day)];
    // Total_step serves as the number of the day, both here and in the texts of the selected gift.
    SetText({its, "daily"},
        GameItemUtil::GetLanguageThenFormat(
            "activity_everyday_03", {GetLanguageText(Format("public_num_{0}", {part.Total_step}))}));
    SetText({its, "name"}, GetLanguageText(Format("text_sevenday_name_{0}", {part.Total_step})));
    SetActive({its, "item/light"}, part.Status == NewActivityStatus::Suc);
    SetActive({its, "item/get"}, part.Status == NewActivityStatus::Completed);
    const auto rewards = ForPlayer(row->itemInfoList);
    if (!rewards.empty()) SetPhoto({its, "item/Image/icon"}, FindLook(rewards[0].configid).photo);
  }
  // On a page without the selected day no slot matches, and each one is deselected: index 9 gives
  // 9 on page 0 and -5 on page 2, and the places run from 0 to 6.
  void ShowSelectFrame() {
    for (const Ref<Node>& day : ui.m_days->node->Children())
      if (const Ref<TriggerListener> button = day->GetBelow<TriggerListener>())
        day->SiblingIndex() == currentIndex_ - curPage_* perPage ? button->DoSelect() : button->DoDeselect();
  }
  void OnDaysClick(int, Ref<Node> day) {
    const int place = PlaceInRow(ui.m_days, day), index = place + curPage_ * perPage;
    // A negative place means that the node isn't one of the slots. A click on the day already
    // selected would only restart its effect and model.
    if (place < 0 || index == currentIndex_) return;
    currentIndex_ = index;
    ShowSelectFrame();
    ShowSelectDayInfo();
  }

  // ---- the selected day

  void ShowSelectDayInfo() {
    const auto row = RowOf(currentIndex_);
    if (!row) return;
    const int day = activityList_[size_t(currentIndex_)]->Total_step;
    // Filled before Resume, because OnRewardItemShow reads it by index without a check.
    curItems_ = ForPlayer(row->itemInfoList);
    ShowModelOrIcon(row->model);
    SetText(ui.m_name, GetLanguageText(Format("text_sevenday_name_{0}", {day})));
    SetText(ui.m_desc, GetLanguageText(Format("text_sevenday_{0}", {day})));
    ui.m_LHSV->Resume(int(curItems_.size()));
    SetButtonChange();
  }
  // The grey look is also the lock: OnGetBtnClick sends nothing while the button is grey. It must
  // therefore be set again whenever the selection or the status of the selected day changes.
  void SetButtonChange() {
    SetGrey(ui.GetBtn,
        currentIndex_ >= int(activityList_.size()) ||
            activityList_[size_t(currentIndex_)]->Status != NewActivityStatus::Suc);
  }
  void OnGetBtnClick(int, Ref<Node> button) {
    if (!IsGrey(button) && currentIndex_ < int(activityList_.size()))
      NewActivityManage::GetNewActivityGift(m_actID, activityList_[size_t(currentIndex_)]->ActivityKey);
  }

  void OnRewardItemShow(Ref<LoopViewPoolCell> cell, int index) {
    cell.As<RewardCell>()->Show(curItems_[size_t(index)]);
  }
  void OnItemsClick(int, Ref<Node> cell) {
    // The index is negative if the node isn't a cell of the list.
    if (const int index = ui.m_LHSV->GetIndex(cell); index >= 0)
      TipsUtil::OnlyShowTipsByID(curItems_[size_t(index)].configid);
  }

  void ShowModelOrIcon(const ShownModel& model) {
    constexpr int picked = 8000084;
    PlayUIEffect(picked, ui.effectPos, SortTypeEnum::FRONT, true);
    const bool isPhoto = model.showType == UIMODEL_SHOWTYPE::PHOTO,
               isStyle = model.showType == UIMODEL_SHOWTYPE::FACTION;
    // The widgets are switched for each gift, because the one before may have used another kind.
    // m_render is hidden even for models, and the last branch hands it to `showcase_`.
    SetActive(ui.m_icon, isPhoto);
    SetActive(ui.m_factionrender, isStyle);
    SetActive(ui.m_render, false);
    if (isPhoto) SetPhoto(ui.m_icon, ForPlayer(model));
    else if (isStyle)
      ui.m_factionrender->SetRenderObject(RenderTextureManager::RenderMultiEntity(
          FigureInStyle(ParseInt(ForPlayer(model))), {0, -1.34f, 4.26f}, Vec3(0), uiName, false));
    else showcase_.Show(ui.m_render, model, uiName);
  }
};
REGISTER(SevenDailyActivePanel);
