/*
 * Lists rewards that belong to windows of the day and counts down to the next window.
 * GetTimeLimitList takes the server's time before it shows the rows, because SetButtonChange
 * judges them by shownAt_. NextEatTime then takes the time anew and chooses the target of the
 * countdown. When a part changes, OnUpdated renews its row and the countdown, since a claimed
 * reward can move the target to the next window.
 */
#include "services/activities/activity_rows.h"
#include "tables/activity_rewards.h"
#include "ui/items/reward_slot.h"
#include "ui/items/tips_util.h"
#include "ui/text/time_left.h"

struct TimeRawardUICellManifest {
  WIDGET(Rect, getImage);      // shown if the reward has been claimed
  WIDGET(Rect, overdueImage);  // shown if the player has missed it
  WIDGET(TriggerListener, exchangeBtn);
  WIDGET(Text, desTimeText);
  WIDGET(Rect, itemlist);
};
class TimeRawardUICell : public CellOf<TimeRawardUICellManifest> {};
REGISTER(TimeRawardUICell);

struct TimeRawardUIPanelManifest {
  WIDGET(Text, m_eatTime);
  WIDGET(LoopVerticalScrollView, m_loopVertical, TimeRawardUICell);
};

// Rewards at certain hours of the day, and the time until the next one. Players who come too late miss them.
class TimeRawardUIPanel : public ActivityRows<activity_template_2Loader> {
  OPERATION(GetTimeLimitList);
  HANDLER(OnClickExchange);
  HANDLER(OnClickItemButton);

  void Init() override {
    ReadManifest(ui);
    UseRows(ui.m_loopVertical);
  }
  void GetTimeLimitList(int activity) {
    shownAt_ = ServerTimeManager::GetCurrDateTime();  // rows compare their hours with it
    ShowRowsOf(activity);
    NextEatTime();
  }
  void OnUpdated(int index) override {
    // If no cell shows this index, neither the row nor the countdown is renewed.
    if (!ui.m_loopVertical->GetLoopCell(index)) return;
    ActivityRows::OnUpdated(index);
    NextEatTime();
  }

  // ---- the hours

  DateTime Today(std::string_view clock) const {  // `clock` is like "12:30"
    // Puts the clock on the date of shownAt_. If the text can't be parsed, the result is shownAt_
    // itself, so a test for "earlier than this" fails and the hour counts as reached.
    return DateTime::Parse(shownAt_.ToString("yyyy-MM-dd ") + std::string(clock)).value_or(shownAt_);
  }
  void NextEatTime() {
    shownAt_ = ServerTimeManager::GetCurrDateTime();
    const auto windows = loader_ ? loader_->GetTime(shownActivity_) : std::vector<CommaList>();
    // A window that lacks an hour gives an empty text here instead of a read past its end.
    auto clock = [&](size_t window, size_t place) {
      return Today(place < windows[window].size() ? windows[window][place] : "");
    };
    // The first window that isn't over decides, so they must be in order of time. With 12:00 to
    // 14:00 and 18:00 to 20:00, the target is 12:00 at 11:00 and 18:00 at 15:00. At 13:00 it is
    // 18:00 if the reward has been claimed, otherwise the present moment, which leaves no time to
    // count. At 21:00 the text is switched off.
    for (size_t i = 0; i < windows.size(); ++i) {
      const bool isLast = i + 1 == windows.size();
      if (shownAt_ < clock(i, 0)) return CountDown(clock(i, 0));
      if (shownAt_ < clock(i, 1)) {
        // Window i is taken to belong to part i, so the windows and activityList_ must have the
        // same order.
        const bool isClaimed = i < activityList_.size() && activityList_[i]->Status == NewActivityStatus::Completed;
        return CountDown(isClaimed && !isLast ? clock(i + 1, 0) : shownAt_);
      }
      if (isLast) SetActive(ui.m_eatTime, false);
    }
    CountDown(shownAt_);
  }
  void CountDown(DateTime time) {
    ShowTimeLeft(ui.m_eatTime, time,
        {.form = TimeForm::Parts, .text = "activity_Cumulative_04", .over = "text_ui_countdown", .ticks = true});
  }

  // ---- the rewards

  void ShowRow(const Ref<LoopViewPoolCell>& cell, const INewActvity& part, const TimedReward& row) override {
    const auto& its = cell.As<TimeRawardUICell>()->ui;
    ShowRewards(its.itemlist, ForPlayer(row.itemInfoList));
    // Two hours give a text like "12:00-14:00". With fewer the text is empty.
    SetText(its.desTimeText, row.itemTimeList.size() > 1 ? row.itemTimeList[0] + "-" + row.itemTimeList[1] : "");
    SetButtonChange(its, part);
  }
  // Status Suc gives a bright button. Status Init gives a grey one until the window ends and
  // overdueImage from then on: with "12:00,14:00" the button is grey at 13:59, and at 14:00 the
  // reward is missed. If the data has no second hour, an early reward can't become a missed one.
  void SetButtonChange(const TimeRawardUICellManifest& its, const INewActvity& part) {
    const auto window = Split(part.ActivityData, ',');
    const bool isWaiting = part.Status == NewActivityStatus::Suc, isEarly = part.Status == NewActivityStatus::Init,
               isMissed = isEarly && window.size() > 1 && shownAt_ >= Today(window[1]);
    SetActive(its.getImage, part.Status == NewActivityStatus::Completed);
    SetActive(its.overdueImage, isMissed);
    SetActive(its.exchangeBtn, isWaiting || (isEarly && !isMissed));
    SetGrey(its.exchangeBtn, !isWaiting);
  }
  void OnClickExchange(int, Ref<Node> button) { Claim(button); }
  void OnClickItemButton(int, Ref<Node> slot) { TipsUtil::OnlyShowTipsByID(KeyOf(slot)); }

  TimeRawardUIPanelManifest ui;
  DateTime shownAt_;  // when the rows were shown or the countdown began
};
REGISTER(TimeRawardUIPanel);
