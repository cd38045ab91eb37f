/*
 * Build turns the start times of the table into seconds of the day, and Update compares them with
 * the server's time.
 */
#include "hud/old_main_screen/activity_timers.h"

#include <algorithm>

#include "core/texts/language.h"
#include "net/net_object_manager.h"
#include "net/server_time_manager.h"
#include "tables/daily_activities.h"

void ActivityTimers::Build() {
  timers_.clear();
  for (auto& [id, row] : ConfigManager::Get<ActiveTimeCfgLoader>()->GetData()) {
    // "08:30" becomes 8 * 3600 + 30 * 60 = 30600, and an EventInform of 5 a notice of 300 seconds.
    // A time without ":" is skipped.
    const auto parts = Split(row.BeginTime, ':');
    if (parts.size() >= 2)
      timers_.push_back({row.Type, ParseInt(parts[0]) * 3600 + ParseInt(parts[1]) * 60, row.EventInform * 60,
          row.NeedLevel, row.openDays});
  }
}

bool ActivityTimers::IsArmed(const Timer& timer, DateTime now) {
  return std::ranges::count(timer.openDays, now.DayOfWeek()) > 0 && MainPlayer()->Get(prop::Level) >= timer.needLevel;
}

void ActivityTimers::Update() {
  const DateTime now = ServerTimeManager::GetCurrDateTime();
  const int second = int(now.OfDay().TotalSeconds());
  // Many frames share one second. Without this, a notice would be logged in each of them, since
  // its timer stays in the list until the start.
  if (std::exchange(second_, second) == second) return;
  std::erase_if(timers_, [&](const Timer& timer) {
    const int left = timer.begin - second;
    if ((left != 0 && left != timer.notice) || !IsArmed(timer, now)) return false;
    const std::string name = GameItemUtil::GetLanguage(Format("event_active_time_{0}", {timer.type}));
    LogInfo(Format(left == 0 ? "{0} begin" : "{0} begin left minute", {name}));
    return left == 0;
  });
}
