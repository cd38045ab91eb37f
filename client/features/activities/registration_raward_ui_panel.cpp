/*
 * Runs a sign-in calendar with extra rewards for many days. initData splits the activity's parts
 * into days and extra rewards, reads the current day, fills the list and the slots, and starts
 * following updates; DayActivityUpdateCallBack then redraws what a changed part affects. The
 * current day and the order of the days decide which days count as missed and which one can be
 * made up for. Clicks on days and slots look the part up again by the key in the node's name, and
 * most end in ClaimOrTell.
 */
#include "base/log.h"
#include "core/open_with.h"
#include "services/activities/followed_activity.h"
#include "tables/activity_rewards.h"
#include "things/things.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct RegisterRewardCellManifest {
  WIDGET(Text, dayNum);
  WIDGET(Text, rewardNum);
  WIDGET(SImage, equipIcon);
  WIDGET(SImage, equipFrame);
  WIDGET(SImage, equipBg);
  WIDGET(Text, vipText);
  WIDGET(Rect, vipObj);
  WIDGET(Rect, receivedBg);
  WIDGET(Rect, received);
  WIDGET(Rect, effect);
  WIDGET(Rect, complement);  // shown if a missed day can be made up for
};
class RgisterRewardCell : public CellOf<RegisterRewardCellManifest> {};
REGISTER(RgisterRewardCell);

struct RegistrationRawardUIPanelManifest {
  WIDGET(LoopVerticalScrollView, registerLVSV, "arrange/VerticalScrollView", RgisterRewardCell);
  // The number of days on which the player has signed in.
  WIDGET(Text, registerNum, "arrange/statistics/check_day/check_num");
  WIDGET(Text, completeDayNum, "arrange/statistics/complement_day/complement_num");  // the number of missed days
};

// Daily sign-in. The player can make up for missed days, in order. There are extra rewards for many days.
class RegistrationRawardUIPanel : public UIBase {
  FIELD(Ref<Slider>, ProgressSlider);
  FIELD(Refs<Node>, TotalAwards);  // a slot for each of those extra rewards
  OPERATION(initData);
  HANDLER(OnClickSignDay);
  HANDLER(ClickTotalReward);
  using Parts = NewActivityManage::Activities;

  void Init() override {
    ReadManifest(ui);
    ui.registerLVSV->SetHandler({this, &RegistrationRawardUIPanel::DaysRewardShowHandler});
  }
  void UnRegister() override { followed_.Stop(); }

  void initData(int activity) {
    curActivityID_ = activity;
    xmlLoader_ = FindActivity<activity_template_53Loader>(activity);
    if (!xmlLoader_) return;
    const auto parts = NewActivityManage::GetSubActivityInfoS(activity);
    days_.clear();
    totals_.clear();
    if (parts)
      for (const Ref<INewActvity>& part : *parts) (IsDay(*part) ? days_ : totals_).push_back(part);
    // The current day must be known before the list and the counts are shown, because IsMissed
    // compares each day with it.
    if (parts) ReadDay(*parts->front());
    ui.registerLVSV->Resume(int(days_.size()), lastClaimable_);
    ShowCounts();
    followed_.Begin(activity, {this, &RegistrationRawardUIPanel::DayActivityUpdateCallBack});
    AddMissing(TotalAwards, totals_.size());
    for (size_t i = 0; i < totals_.size(); ++i) InitRewardContent(*totals_[i], i);
  }
  void DayActivityUpdateCallBack(ActivityUpdateType, Ref<INewActvity> part, int) {
    if (!part) return;
    ReadDay(*part);
    // The place in totals_ is also the number of the slot in TotalAwards, so only that slot is
    // filled again.
    if (const auto total = std::ranges::find(totals_, part); total != totals_.end())
      InitRewardContent(*part, size_t(total - totals_.begin()));
    // The counts are renewed for every part, since ReadDay may have moved the current day and so
    // changed which days are missed.
    ShowCounts();
    if (std::ranges::count(days_, part) > 0) ui.registerLVSV->Refresh();
  }

  // The first 30 keys of an activity are days. For activity 1053, keys up to 1053030 are days and
  // 1053031 is an extra reward.
  bool IsDay(const INewActvity& part) const { return part.ActivityKey <= curActivityID_ * 1000 + 30; }
  void ReadDay(const INewActvity& part) {  // rows of days contain the number of the current day
    // Extra rewards carry this fixed text instead of a number, and must not overwrite the current
    // day.
    if (part.ActivityData != "extra total") dayIndex_ = ParseInt(part.ActivityData);
  }
  Row<SignInDay> RowOf(int key) const { return xmlLoader_ ? xmlLoader_->GetActivityRow(key) : nullptr; }

  void ShowCounts() {
    constexpr int first = 7, last = 28;  // the days at the beginning and the end of the bar
    const int count =
        int(std::ranges::count(days_, NewActivityStatus::Completed, [](auto& day) { return day->Status; }));
    SetText(ui.registerNum, count);
    SetText(ui.completeDayNum, int(std::ranges::count_if(days_, [&](auto& day) { return IsMissed(*day); })));
    // The bar is empty up to 7 completed days and full from 28. With 14 days it stands at (14 - 7)
    // / 21, a third.
    SetSlider(ProgressSlider, std::clamp(float(count - first) / (last - first), 0.0f, 1.0f));
  }
  // A day is missed if it is still at Init although the calendar has reached it. The current day
  // counts too while it is at Init.
  bool IsMissed(const INewActvity& part) const {
    const auto day = RowOf(part.ActivityKey);
    return part.Status == NewActivityStatus::Init && day && day->Days <= dayIndex_;
  }
  // True if the day was missed and the day before it is done.
  bool CanMakeUpFor(const Ref<INewActvity>& part) const {
    const auto place = std::ranges::find(days_, part);
    if (place == days_.end() || !IsMissed(*part)) return false;
    // The first day has none before it, and testing that first keeps place[-1] inside the list. If
    // day 1 is done and days 2 and 3 are missed, only day 2 qualifies; day 3 follows once day 2 is
    // completed.
    return place == days_.begin() || place[-1]->Status == NewActivityStatus::Completed;
  }

  // ---- days

  void DaysRewardShowHandler(Ref<LoopViewPoolCell> cell, int index) {
    const Ref<INewActvity> part = index < int(days_.size()) ? days_[size_t(index)] : nullptr;
    const auto day = part ? RowOf(part->ActivityKey) : nullptr;
    // A cell without a part or a table row is hidden, and nothing else in it is touched.
    SetActive(cell, bool(day));
    if (!day) return;
    const auto& row = cell.As<RgisterRewardCell>()->ui;
    // OnClickSignDay reads this key back from the node.
    cell->node->name = std::to_string(part->ActivityKey);
    SetText(row.dayNum, GameItemUtil::GetLanguageThenFormat("activity_everyday_03", {day->Days}));
    if (!day->NormalDayRewardS.empty()) {
      const ItemInfo& reward = day->NormalDayRewardS[0];
      FillSlot({row.equipIcon, row.equipBg, row.equipFrame, row.rewardNum}, reward.configid, reward.number);
    }
    // Only the first number of the list counts, and the mark appears from level 2 on. Level 2
    // takes the text "activity_everyday_07", because 5 is added and the result is padded to two
    // digits.
    const int vip = ParseInt(Split(day->VIPLevelData, ',')[0]);
    SetActive(row.vipObj, vip >= 2);
    if (vip >= 2) SetText(row.vipText, GetLanguageText(Format("activity_everyday_{0:D2}", {vip + 5})));

    const bool isDone = part->Status == NewActivityStatus::Completed, isDue = part->Status == NewActivityStatus::Suc;
    SetActive(row.received, isDone);
    SetActive(row.receivedBg, isDone);
    SetActive(row.complement, CanMakeUpFor(part));
    // Noted while rows are drawn, and used as the starting row when initData next fills the list.
    if (isDue) lastClaimable_ = index;
    ShowEffect(8000054, row.effect->node, isDue, true);
  }
  static void ShowEffect(int effect, const Ref<Node>& place, bool isOn, bool replay = false) {
    isOn ? PlayUIEffect(effect, place, SortTypeEnum::FRONT, replay) : StopUIEffect(effect, place);
  }
  void OnClickSignDay(int, Ref<Node> cell) {
    const int key = KeyOf(cell);
    const Ref<INewActvity> part = NewActivityManage::GetSubActivityInfo(curActivityID_, key);
    const auto day = RowOf(key);
    if (!part || !day) return;
    // Making up for a day costs gold, so another panel asks first. The values must keep the order
    // that its InitData expects: price, activity, key. Days with a CumulativeDayS of 1 or more
    // skip the question.
    if (CanMakeUpFor(part) && day->CumulativeDayS < 1)
      OpenWith("InquireInformationUIPanel", "InitData", {day->Retroactive, curActivityID_, key});
    else ClaimOrTell(*part, day->NormalDayRewardS);
  }

  // ---- extra rewards for many days

  static const ItemList& GiftsFor(const SignInDay& total) {
    // Both the slot's picture and the click use this choice, so the tips match the item on
    // display.
    return NewActivityManage::Instance()->RegistrationRewardType < 1 ? total.FirstDayRewardS : total.NormalDayRewardS;
  }
  void InitRewardContent(const INewActvity& part, size_t index) {
    const auto row = RowOf(part.ActivityKey);
    // Without a row, a slot or a gift, the slot stays as it was; it is switched on only at the
    // end, once it is filled.
    if (!row || index >= TotalAwards.size() || GiftsFor(*row).empty()) return;
    const Ref<Node> slot = TotalAwards[index];
    const ItemInfo& reward = GiftsFor(*row)[0];
    const ItemLook look = FindLook(reward.configid);
    if (look.photo.empty()) LogError("No ID: " + std::to_string(reward.configid));
    // ClickTotalReward uses this ID as the part's key, so both have to be the same number.
    slot->name = std::to_string(row->ID);
    FillSlot({slot, "icon", "bj", "frame", "value"}, look, reward.number);
    SetActive({slot, "get"}, part.Status == NewActivityStatus::Completed);
    ShowEffect(8000089, slot->FindChild("effect"), part.Status == NewActivityStatus::Suc);
    SetActive(slot, true);
  }
  void ClickTotalReward(int, Ref<Node> slot) {
    const int key = KeyOf(slot);
    const Ref<INewActvity> part = NewActivityManage::GetSubActivityInfo(curActivityID_, key);
    if (const auto row = RowOf(key); part && row) ClaimOrTell(*part, GiftsFor(*row));
  }

  static bool IsBagHaveEmptyCell() {
    const Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
    // The bag is full when its children reach its capacity. If there is no bag view, the answer is
    // also false, and ClaimOrTell shows its message instead of claiming.
    return bag && bag->ChildCount() != bag->Capacity();
  }
  // A part that can't be claimed shows the tips of its first gift, if it has one. A claimable part
  // is claimed only if the bag has room; otherwise the player gets a message.
  void ClaimOrTell(const INewActvity& part, const ItemList& gifts) {
    if (part.Status != NewActivityStatus::Suc) {
      if (!gifts.empty()) TipsUtil::OnlyShowTipsByID(gifts[0].configid);
    } else if (IsBagHaveEmptyCell()) {
      NewActivityManage::GetNewActivityGift(curActivityID_, part.ActivityKey);
    } else {
      GameItemUtil::ShowSystemMessageByLanguage("system_91000099");
    }
  }

  RegistrationRawardUIPanelManifest ui;
  int curActivityID_ = 0;
  Ref<activity_template_53Loader> xmlLoader_;
  // Both keep the order in which the manager lists the parts. CanMakeUpFor takes the neighbour in
  // days_ as the day before, so that order must be the order of the days.
  Parts days_, totals_;
  int dayIndex_ = 0;     // the current day of the calendar
  int lastClaimable_ = 0;  // the latest day that can be claimed; the list begins there
  FollowedActivity followed_;
};
REGISTER(RegistrationRawardUIPanel);
