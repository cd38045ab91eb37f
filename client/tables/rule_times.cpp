/*
 * Reads the schedule text of a rule into windows and tells whether a moment lies in one of them.
 * The constructor picks the form of the windows by the number before ">", and WindowAt is the
 * search on which IsOpen and OpenUntil rest. The league functions use the weekly windows by
 * position instead and compare whole minutes of the server's current time.
 */
#include "tables/rule_times.h"

#include <algorithm>

#include "core/helpers/convert.h"
#include "net/server_time_manager.h"
#include "tables/guild_league.h"

// The date only completes the text for parsing and is dropped again; unreadable text gives the
// zero time, midnight.
static TimeSpan TimeOfDay(std::string_view text) {
  const auto moment = DateTime::Parse("1970-01-01 " + std::string(text));
  return moment ? moment->OfDay() : TimeSpan();
}
// Cuts out characters 5 to 7, so "09:00:00" becomes "09:00", and keeps whatever follows them.
static std::string WithoutSeconds(std::string_view text) {
  if (text.size() < 8) throw std::invalid_argument(Format("\"{0}\" is no time such as 09:00:00", {text}));
  return std::string(text.substr(0, 5)) + std::string(text.substr(8));
}

static RuleTimes::WeekTime WeekWindow(const std::vector<std::string_view>& parts) {
  RuleTimes::WeekTime window{{WithoutSeconds(parts[1]), "", TimeOfDay(parts[1]), {}}, ParseInt(parts[0])};
  // Without a finish the text stays empty, and as no time sorts before "", WindowAt never finds
  // such a window.
  if (parts.size() == 3) {
    window.StrFinishTime = WithoutSeconds(parts[2]);
    window.FinishTime = TimeOfDay(parts[2]);
  }
  return window;
}
// Unlike weekly windows, these keep their seconds in the texts, so one that ends at "12:00:00" is
// still open at that second.
static RuleTimes::FixTime DailyWindow(std::string_view text) {
  const auto parts = Split(text, '-');
  if (parts.size() < 2) throw std::invalid_argument(Format("\"{0}\" is no window such as 09:00:00-10:00:00", {text}));
  return {std::string(parts[0]), std::string(parts[1]), TimeOfDay(parts[0]), TimeOfDay(parts[1])};
}

RuleTimes::RuleTimes(std::string_view schedule) {
  const auto parts = GameConvert::StringSplit(schedule, '>');
  if (parts.empty()) return;
  TimeType = EVENT_TIME_TYPE(ParseInt(parts[0]));
  if (parts.size() < 2) return;
  if (TimeType == EVENT_TIME_TYPE::EVENT_TIME_REPEAT) TimeRepeatSeconds = ParseInt(parts[1]);
  for (std::string_view window : Split(parts[1], ';'))
    Guarded([&] {
      if (TimeType == EVENT_TIME_TYPE::EVENT_TIME_FIX_TIME) FixTimes.push_back(DailyWindow(window));
      else if (const auto values = Split(window, ',');
          TimeType == EVENT_TIME_TYPE::EVENT_TIME_WEEK && values.size() > 1)
        WeekTimes.push_back(WeekWindow(values));
    });
}

// Compares texts, so a window that ends at "12:00" is closed at "12:00:00".
const RuleTimes::FixTime* RuleTimes::WindowAt(DateTime moment) const {
  const std::string now = moment.ToString("HH:mm:ss");
  // The order of texts is the order of times only if hours have two digits: "09:00" sorts before
  // "10:00:00", but "9:00" after it. Both tests must hold, so a window has to start and finish on
  // the same day.
  auto holds = [&](const FixTime& window) { return now >= window.StrStartTime && now <= window.StrFinishTime; };
  if (TimeType == EVENT_TIME_TYPE::EVENT_TIME_WEEK) {
    for (const WeekTime& window : WeekTimes)
      if (window.Week == moment.DayOfWeek() && holds(window)) return &window;
    return nullptr;
  }
  const auto window = std::ranges::find_if(FixTimes, holds);
  return window == FixTimes.end() ? nullptr : &*window;
}
bool RuleTimes::IsOpen(DateTime moment) const {
  // A daily schedule without windows and a repeating one are open at any time, but a weekly one
  // without windows is closed.
  return WindowAt(moment) || (TimeType != EVENT_TIME_TYPE::EVENT_TIME_WEEK && FixTimes.empty());
}
std::optional<DateTime> RuleTimes::OpenUntil(DateTime moment) const {
  const FixTime* window = WindowAt(moment);
  return window ? std::optional(moment.Date() + window->FinishTime) : std::nullopt;
}

// ---- rounds of the guild league

static int WeekDay() { return ServerTimeManager::GetCurrDateTime().DayOfWeek(); }
static int Minutes(TimeSpan time) { return int(time.TotalMinutes()); }
static int Now() { return Minutes(ServerTimeManager::GetCurrDateTime().OfDay()); }

bool RuleTimes::isInRound(int roundIndex, int day) const {
  if (roundIndex < 0 || roundIndex >= int(WeekTimes.size()) || WeekDay() != day) return false;
  const WeekTime& round = WeekTimes[size_t(roundIndex)];
  // The finish is excluded: a round from 10:00 to 12:00 covers minutes 600 to 719.
  return Minutes(round.StartTime) <= Now() && Now() < Minutes(round.FinishTime);
}
bool RuleTimes::isRoundRest(int day) const {
  return WeekTimes.size() > 1 && WeekDay() == day && Minutes(WeekTimes[0].FinishTime) <= Now() &&
      Now() < Minutes(WeekTimes[1].StartTime);
}
bool RuleTimes::isRoundOver(int open_day) const {
  return WeekTimes.size() > 1 && WeekDay() == open_day && Minutes(WeekTimes[0].StartTime) <= Now() &&
      Now() < Minutes(WeekTimes[1].FinishTime);
}
bool RuleTimes::isBeforeLeague(int open_day) const {
  return WeekTimes.size() > 1 &&
      (WeekDay() > (open_day == 0 ? 7 : open_day) ||
          (WeekDay() == open_day && Now() >= Minutes(WeekTimes[1].FinishTime)));
}
// True on the day itself until the first round starts.
bool RuleTimes::isAfterLeague(int open_day) const {
  return !WeekTimes.empty() && WeekDay() == open_day && Now() < Minutes(WeekTimes[0].StartTime);
}
bool RuleTimes::RankTime() {
  const std::string setting = GuildLeagueCfgLoader::Setting("PowerTime");
  // The parts are views into `setting`, which therefore has to outlive them.
  const auto parts = Split(setting, ' ');
  return parts.size() > 1 && Now() >= Minutes(TimeOfDay(parts[1].substr(0, 5)));
}
