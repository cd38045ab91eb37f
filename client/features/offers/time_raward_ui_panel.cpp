#include "base/log.h"
#include "services/activities/followed_activity.h"
#include "tables/activity_rewards.h"
#include "ui/items/item_slot.h"
#include "ui/panel.h"
#include "ui/text/time_left.h"

struct TimeRawardUICellManifest {
  WIDGET(Rect, getImage);      // it has been claimed,
  WIDGET(Rect, overdueImage);  // or missed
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

// Rewards that wait at certain hours of the day, and how long it is to the next; whoever comes later has missed them.
class TimeRawardUIPanel : public UIBase {
  OPERATION(GetTimeLimitList);
  HANDLER(OnClickExchange);

  void Init() override {
    ReadManifest(ui);
    ui.m_loopVertical->SetHandler({this, &TimeRawardUIPanel::TimeRawardShowHandeler});
  }
  void UnRegister() override { followed_.Stop(); }

  void GetTimeLimitList(int activity) {
    curActivityID = activity;
    const auto parts = NewActivityManage::GetSubActivityInfoS(activity);
    activityList = parts ? *parts : NewActivityManage::Activities();
    template2Loader =
        ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(activity).As<activity_template_2Loader>();
    NextEatTime();
    if (activityList.empty()) LogError("activity list count <= 0");
    ui.m_loopVertical->Resume(int(activityList.size()));
    followed_.Begin(activity, {this, &TimeRawardUIPanel::TimeRawardUpdateCallBack});
  }
  void TimeRawardUpdateCallBack(ActivityUpdateType change, Ref<INewActvity> part, int) {
    const auto place = std::ranges::find(activityList, part);
    if (change != ActivityUpdateType::Update || place == activityList.end()) return;
    const int index = int(place - activityList.begin());
    if (!ui.m_loopVertical->GetLoopCell(index)) return;
    ui.m_loopVertical->Change(index);
    NextEatTime();
  }

  // ---- the hours

  DateTime Today(std::string_view clock) const {  // "12:30"
    return DateTime::Parse(nowTime.ToString("yyyy-MM-dd ") + std::string(clock)).value_or(nowTime);
  }
  void NextEatTime() {
    nowTime = ServerTimeManager::GetCurrDateTime();
    const auto windows = template2Loader ? template2Loader->GetTime(curActivityID) : std::vector<CommaList>();
    auto clock = [&](size_t window, size_t place) {
      return Today(place < windows[window].size() ? windows[window][place] : "");
    };
    for (size_t i = 0; i < windows.size(); ++i) {
      const bool isLast = i + 1 == windows.size();
      if (nowTime < clock(i, 0)) return CountDown(clock(i, 0));
      if (nowTime < clock(i, 1)) {
        const bool isClaimed = i < activityList.size() && activityList[i]->Status == NewActivityStatus::Completed;
        return CountDown(isClaimed && !isLast ? clock(i + 1, 0) : nowTime);
      }
      if (isLast) SetActive(ui.m_eatTime, false);
    }
    CountDown(nowTime);
  }
  void CountDown(DateTime time) {
    ShowTimeLeft(
        ui.m_eatTime, time, {.form = TimeForm::Parts, .text = "activity_Cumulative_04", .over = "text_ui_countdown"});
  }

  // ---- the rewards

  void TimeRawardShowHandeler(Ref<LoopViewPoolCell> cell, int index) {
    const Ref<INewActvity> part = index < int(activityList.size()) ? activityList[size_t(index)] : nullptr;
    const auto row = part && template2Loader ? template2Loader->GetActivityRow(part->ActivityKey) : nullptr;
    SetActive(cell, bool(row));  // else it would go on showing another one
    if (!row) return;
    const auto& its = cell.As<TimeRawardUICell>()->ui;
    ShowItems(its.itemlist, ForPlayer(row->itemInfoList));
    cell->node->name = std::to_string(part->ActivityKey);
    SetText(its.desTimeText, row->itemTimeList.size() > 1 ? row->itemTimeList[0] + "-" + row->itemTimeList[1] : "");
    SetButtonChange(its, *part);
  }
  void SetButtonChange(const TimeRawardUICellManifest& its, const INewActvity& part) {
    const auto window = Split(part.ActivityData, ',');
    const bool isWaiting = part.Status == NewActivityStatus::Suc, isEarly = part.Status == NewActivityStatus::Init,
               isMissed = isEarly && window.size() > 1 && nowTime >= Today(window[1]);
    SetActive(its.getImage, part.Status == NewActivityStatus::Completed);
    SetActive(its.overdueImage, isMissed);
    SetActive(its.exchangeBtn, isWaiting || (isEarly && !isMissed));
    SetGrey(its.exchangeBtn, !isWaiting);
  }
  void OnClickExchange(int, Ref<Node> button) {
    if (IsGrey(button)) return;
    NewActivityManage::GetNewActivityGift(curActivityID, KeyOf(button->GetAbove<LoopViewPoolCell>()));
  }

  TimeRawardUIPanelManifest ui;
  int curActivityID = 0;
  NewActivityManage::Activities activityList;
  Ref<activity_template_2Loader> template2Loader;
  DateTime nowTime;  // when the countdown was reckoned
  FollowedActivity followed_;
};
REGISTER(TimeRawardUIPanel);
