#pragma once
#include <optional>
#include <vector>

#include "base/date_time.h"
#include "base/enum_names.h"

ENUM(EVENT_TIME_TYPE, EVENT_TIME_FIX_TIME, EVENT_TIME_WEEK, EVENT_TIME_REPEAT);

// The times when a rule is open, read from its attribute "TimeSchedule". All times are those of the server.
//
//   0>10:00:00-12:00:00;20:00:00-21:00:00      every day
//   1>1,10:00:00,12:00:00;0,09:00:00,10:00:00  on Mondays and Sundays
//   2>3600                                     again and again, with this many seconds in between
struct RuleTimes {
  struct FixTime {
    std::string StrStartTime, StrFinishTime;  // as shown to players
    TimeSpan StartTime, FinishTime;           // the time of day
  };
  struct WeekTime : FixTime {
    int Week = 0;
  };  // 0 is Sunday

  explicit RuleTimes(std::string_view schedule = {});  // unreadable windows are logged and left out

  EVENT_TIME_TYPE TimeType = EVENT_TIME_TYPE::EVENT_TIME_FIX_TIME;
  int TimeRepeatSeconds = 0;
  std::vector<WeekTime> WeekTimes;
  std::vector<FixTime> FixTimes;

  bool IsOpen(DateTime moment) const;  // always true without windows
  std::optional<DateTime> OpenUntil(DateTime moment) const;  // none if it is closed or always open

  // The first two windows are the rounds of the guild league. Seconds are ignored.
  bool isInRound(int roundIndex, int day) const;
  bool isRoundRest(int day) const;      // true between the two rounds
  bool isRoundOver(int open_day) const; // true from the start of the first round to the end of the second
  bool isBeforeLeague(int open_day) const;
  bool isAfterLeague(int open_day) const;
  static bool RankTime();

 private:
  const FixTime* WindowAt(DateTime moment) const;
};
