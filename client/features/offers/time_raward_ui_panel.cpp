#include "services/activities/activity_page.h"
#include "tables/activity_rewards.h"
#include "ui/items/item_slot.h"
#include "ui/text/time_left.h"

struct TimeRawardUICellManifest {
  WIDGET(Text, desTimeText);
  WIDGET(Rect, itemlist);
  WIDGET(TriggerListener, exchangeBtn);
  WIDGET(Rect, getImage);
  WIDGET(Rect, overdueImage);
};
class TimeRawardUICell : public CellOf<TimeRawardUICellManifest> {};
REGISTER(TimeRawardUICell);

// Rewards that wait at certain hours of the day; whoever comes later has missed them.
class TimeRawardUIPanel : public ActivityPage<activity_template_2Loader, TimeRawardUICell> {
  HANDLER(Claim);

  static std::optional<DateTime> Today(std::string_view clock) {  // "12:30"
    const auto time =
        DateTime::Parse(ServerTimeManager::GetCurrDateTime().ToString("yyyy-MM-dd ") + std::string(clock));
    return clock.empty() ? std::nullopt : time;
  }

  // To the next window, as long as there is one today that the player can look forward to.
  void ShowTime() override {
    StopTime(TimeText());
    SetText(TimeText(), "");
    const auto windows = Table() ? Table()->GetTime(Activity()) : std::vector<CommaList>();
    const DateTime now = ServerTimeManager::GetCurrDateTime();
    for (size_t i = 0; i < windows.size() && i < Shown().size(); ++i) {
      if (windows[i].size() < 2) continue;
      const auto begin = Today(windows[i][0]), end = Today(windows[i][1]);
      if (!begin || !end || now >= *end) continue;
      const bool isLast = i + 1 == windows.size(), isClaimed = Shown()[i]->Status == NewActivityStatus::Completed;
      const Callback<void()> next{this, &TimeRawardUIPanel::ShowRows};
      if (now < *begin)
        return ShowTimeLeft(TimeText(), *begin,
            {.form = TimeForm::Parts, .text = "activity_Cumulative_04", .over = "text_ui_countdown", .onOver = next});
      if (isLast || !isClaimed)
        return ShowTimeLeft(TimeText(), *end,
            {.onOver = next, .write = [](int64_t) { return GameItemUtil::GetLanguage("text_ui_countdown"); }});
    }
  }

  void ShowRow(TimeRawardUICell& cell, const INewActvity& part, const TimedReward& row) override {
    auto& its = cell.ui;
    SetText(its.desTimeText, row.itemTimeList.size() > 1 ? row.itemTimeList[0] + "-" + row.itemTimeList[1] : "");
    ShowItems(its.itemlist, ForPlayer(row.itemInfoList));
    const auto window = Split(part.ActivityData, ',');
    const auto end = window.size() > 1 ? Today(window[1]) : std::nullopt;
    const bool isMissed = part.Status == NewActivityStatus::Init && end && ServerTimeManager::GetCurrDateTime() >= *end;
    ShowClaim(part, its.exchangeBtn, its.getImage);
    if (isMissed) SetActive(its.exchangeBtn, false);
    SetActive(its.overdueImage, isMissed);
  }
};
REGISTER(TimeRawardUIPanel);
