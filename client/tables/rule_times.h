#pragma once
#include <optional>
#include <vector>

#include "base/date_time.h"
#include "base/enum_names.h"

ENUM(EVENT_TIME_TYPE, EVENT_TIME_FIX_TIME, EVENT_TIME_WEEK, EVENT_TIME_REPEAT);

// When a rule is open, as its attribute "TimeSchedule" says. All times are the server's.
//
//   0>10:00:00-12:00:00;20:00:00-21:00:00      every day
//   1>1,10:00:00,12:00:00;0,09:00:00,10:00:00  on Mondays and Sundays
//   2>3600                                     again and again, in seconds
struct RuleTimes {
  struct FixTime {
    std::string StrStartTime, StrFinishTime;  // as players read them
    TimeSpan StartTime, FinishTime;           // of the day
  };
  struct WeekTime : FixTime {
    int Week = 0;
  };  // 0 is Sunday

  explicit RuleTimes(std::string_view schedule = {});  // a window that cannot be read is logged and left out

  EVENT_TIME_TYPE TimeType = EVENT_TIME_TYPE::EVENT_TIME_FIX_TIME;
  int TimeRepeatSeconds = 0;
  std::vector<WeekTime> WeekTimes;
  std::vector<FixTime> FixTimes;

  bool IsOpen(DateTime moment) const;  // one without windows always is
  std::optional<DateTime> OpenUntil(DateTime moment) const;  // none: it is closed, or always open

  // The rounds of the guild league are its first two windows. Seconds do not count.
  bool isInRound(int roundIndex, int day) const;
  bool isRoundRest(int day) const;      // between the two
  bool isRoundOver(int open_day) const; // from the start of the first to the end of the second
  bool isBeforeLeague(int open_day) const;
  bool isAfterLeague(int open_day) const;
  static bool RankTime();

 private:
  const FixTime* WindowAt(DateTime moment) const;
};
