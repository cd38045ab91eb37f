// Rewards for the time that players are online: a list of all rewards, and a window for the next one.
#include "base/log.h"
#include "core/texts/numbers.h"
#include "services/activities/followed_activity.h"
#include "tables/activity_rewards.h"
#include "things/things.h"
#include "ui/items/quality.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

static Ref<activity_template_50Loader> RewardsOf(int activity) {
  return FindActivity<activity_template_50Loader>(activity);
}
// Gives an empty list if the activity has no parts, so callers can loop without a check. The list
// is a copy, and sorting it leaves the manager's order as it was.
static NewActivityManage::Activities PartsOf(int activity) {
  const auto parts = NewActivityManage::GetSubActivityInfoS(activity);
  return parts ? *parts : NewActivityManage::Activities();
}

struct OnlineTimeRewardCellManifest {
  WIDGET(Rect, getImage);  // shown if the reward has been claimed
  WIDGET(TriggerListener, exchangeBtn);
  WIDGET(Text, desTimeText);
  WIDGET(Rect, itemlist);
};
class OnlineTimeRewardCell : public CellOf<OnlineTimeRewardCellManifest> {};  // named after its key
REGISTER(OnlineTimeRewardCell);

struct OnlineTimeRewardPanelManifest {
  WIDGET(Text, m_eatTime);  // the time until the next reward
  WIDGET(LoopVerticalScrollView, m_loopVertical, OnlineTimeRewardCell);
};

// All rewards of an activity. Claimed ones come last.
class OnlineTimeRewardPanel : public UIBase {
  OPERATION(GetTimeLimitList);
  HANDLER(OnClickExchange);
  HANDLER(OnClickItemButton);
  OnlineTimeRewardPanelManifest ui;
  int curActivityID_ = 0;
  NewActivityManage::Activities activityList_;  // in the list's order
  FollowedActivity followed_;

  void Init() override {
    ReadManifest(ui);
    ui.m_loopVertical->SetHandler({this, &OnlineTimeRewardPanel::TimeRawardShowHandeler});
  }
  void UnRegister() override { followed_.Stop(); }

  void GetTimeLimitList(int activity) {
    curActivityID_ = activity;
    // The list reads activityList_ by index, so it must be filled and sorted before Resume.
    // SortActivity itself needs curActivityID_, which is set just above.
    SortActivity();
    NextRewardTime();
    if (activityList_.empty()) LogError("activity list count <= 0");
    ui.m_loopVertical->Resume(int(activityList_.size()));
    followed_.Begin(activity, {this, &OnlineTimeRewardPanel::TimeRawardUpdateCallBack});
  }
  void TimeRawardUpdateCallBack(ActivityUpdateType change, Ref<INewActvity>, int) {
    if (change != ActivityUpdateType::Update) return;
    NextRewardTime();
    SortActivity();
    ui.m_loopVertical->Refresh();
  }
  void SortActivity() {
    activityList_ = PartsOf(curActivityID_);
    std::ranges::sort(activityList_, {}, [](const Ref<INewActvity>& part) {
      // false sorts before true, so unclaimed rewards lead, and the key decides within both
      // groups: if 1 is claimed and 2 and 3 aren't, the order is 2, 3, 1.
      return std::pair(part->Status == NewActivityStatus::Completed, part->ActivityKey);
    });
  }
  void NextRewardTime() {
    // A countdown still running for an earlier reward would write over the new text.
    StopTime(ui.m_eatTime);
    SetText(ui.m_eatTime, "");
    // Reads the parts afresh, in the manager's order, and doesn't depend on activityList_ being up
    // to date. Only the first unclaimed reward matters, so the loop ends with it.
    for (const Ref<INewActvity>& part : PartsOf(curActivityID_)) {
      if (part->Status == NewActivityStatus::Completed) continue;
      // ActivityData is the moment at which Cur_step was counted. If that was at 1000 with 200 of
      // 600 seconds done, the countdown ends at 1000 + 600 - 200 = 1400, and then shows the same
      // text as a reward that is ready. With 0 the text stays empty.
      if (part->Status == NewActivityStatus::Suc) SetText(ui.m_eatTime, GetLanguageText("text_ui_acitvity_5"));
      else if (const int64_t counted = ParseLong(part->ActivityData))  // 0: the activity has just opened
        ShowTimeLeft(ui.m_eatTime, counted + part->Total_step - part->Cur_step, {.over = "text_ui_acitvity_5"});
      return;
    }
  }

  void TimeRawardShowHandeler(Ref<LoopViewPoolCell> cell, int index) {
    // After an update the list may be shorter than when it was opened; an index past its end gives
    // no part, and the cell is hidden.
    const Ref<INewActvity> part = index < int(activityList_.size()) ? activityList_[size_t(index)] : nullptr;
    const auto table = RewardsOf(curActivityID_);
    const auto row = part && table ? table->GetActivityRow(part->ActivityKey) : nullptr;
    SetActive(cell, bool(row));  // otherwise the cell would keep showing another reward
    if (!row) return;
    const auto& its = cell.As<OnlineTimeRewardCell>()->ui;
    ShowRewards(its.itemlist, row->item_list);
    cell->node->name = std::to_string(part->ActivityKey);
    SetText(its.desTimeText,
        GameItemUtil::GetLanguageThenFormat("text_ui_acitvity_14", {GameItemUtil::FormatSecondToString(row->time)}));
    SetActive(its.getImage, part->Status == NewActivityStatus::Completed);
    // Relies on the order of the statuses: those before Completed still show the button, and it is
    // grey until the reward can be claimed.
    SetActive(its.exchangeBtn, part->Status < NewActivityStatus::Completed);
    SetGrey(its.exchangeBtn, part->Status != NewActivityStatus::Suc);
  }
  void OnClickExchange(int, Ref<Node> button) {
    // The key is the name of the cell, not of the button, so the cell above has to be found first.
    if (!IsGrey(button))
      NewActivityManage::GetNewActivityGift(curActivityID_, KeyOf(button->GetAbove<LoopViewPoolCell>()));
  }
  void OnClickItemButton(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }
};
REGISTER(OnlineTimeRewardPanel);

struct OnlineRewardPanelManifest {
  WIDGET(Rect, m_item);  // named after its item
  WIDGET(TriggerListener, m_getButton);
  WIDGET(TriggerListener, m_exitButton);
  WIDGET(Text, m_time);
};

// The next reward that isn't claimed yet. The window closes when it has been claimed.
class OnlineRewardPanel : public UIBase {
  HANDLER(OnClickGetBUtton);
  HANDLER(OnClickExitBUtton);
  HANDLER(OnClickItemBUtton);
  // This window is tied to one activity, unlike the list above, which is told its activity by the
  // caller.
  static constexpr int curActivityId = 20050;
  OnlineRewardPanelManifest ui;
  int curActivityKey_ = 0;
  NewActivityManage::Activities activityList_;
  FollowedActivity followed_;

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    // The list is read only when the window starts. Updates look through the same parts again for
    // the next reward.
    activityList_ = PartsOf(curActivityId);
    GetActivity();
  }
  void Register() override { followed_.Begin(curActivityId, {this, &OnlineRewardPanel::ActivityUpdateCallBack}); }
  void UnRegister() override { followed_.Stop(); }
  void ActivityUpdateCallBack(ActivityUpdateType change, Ref<INewActvity>, int) {
    // Gift_Suc is left out: the click that asks for the reward closes this window anyway.
    if (change != ActivityUpdateType::Gift_Suc) GetActivity();
  }

  void GetActivity() {
    SetText(ui.m_time, "");  // otherwise the next reward would look ready, too
    if (activityList_.empty()) return;
    // Takes the first unclaimed part in the manager's order, as the list isn't sorted here.
    const auto next = std::ranges::find_if(
        activityList_, [](const Ref<INewActvity>& part) { return part->Status != NewActivityStatus::Completed; });
    // Once everything is claimed the last reward stays on show, without a text for the time.
    if (next == activityList_.end()) return UpdateCurActivity(*activityList_.back());
    const bool isReached = (*next)->Status == NewActivityStatus::Suc;
    // The grey look is also the lock: OnClickGetBUtton does nothing while the button has it.
    SetGrey(ui.m_getButton, !isReached);
    if (isReached) SetText(ui.m_time, GetLanguageText("text_ui_acitvity_5"));
    UpdateCurActivity(**next);
  }
  void UpdateCurActivity(const INewActvity& part) {
    const auto table = RewardsOf(curActivityId);
    const auto row = table ? table->GetActivityRow(part.ActivityKey) : nullptr;
    if (!row) return;
    // Set before the items are looked at, so a reward without items can still be claimed. Without
    // a row the former key is kept.
    curActivityKey_ = part.ActivityKey;
    if (row->item_list.empty()) return;
    // Only the last item of the reward is shown. Its ID becomes the name of the node, from which
    // OnClickItemBUtton gets the item for the tips.
    const int thing = row->item_list.back().configid;
    const ItemLook look = FindLook(thing);
    const Ref<Node> item(ui.m_item->node);
    item->name = std::to_string(thing);
    FillSlot({item, "icon_photo", "icon_bg", "icon_frame"}, look);
    SetTextForColor(item, GetLanguageText(Format("name_{0}", {thing})), look.color);
  }

  void OnClickGetBUtton(int, Ref<Node> button) {
    if (IsGrey(button)) return;
    NewActivityManage::GetNewActivityGift(curActivityId, curActivityKey_);
    // Doesn't wait for the answer to the request.
    Close();
  }
  void OnClickExitBUtton() { Close(); }
  void OnClickItemBUtton(int, Ref<Node> button) { TipsUtil::OnlyShowTipsByID(KeyOf(button)); }
};
REGISTER(OnlineRewardPanel);
