#include "base/date_time.h"

#include <algorithm>
#include <chrono>
#include <cmath>
#include <cstdio>

using std::chrono::floor, std::chrono::sys_days, std::chrono::milliseconds, std::chrono::year_month_day;
using Moment = std::chrono::sys_time<milliseconds>;

static Moment MomentOf(int64_t since1970) { return Moment(milliseconds(since1970)); }
static year_month_day DateOf(int64_t since1970) { return floor<std::chrono::days>(MomentOf(since1970)); }

TimeSpan TimeSpan::FromSeconds(double seconds) {
  constexpr double most = 1e12;  // 30,000 years
  return {std::isnan(seconds) ? 0 : int64_t(std::round(std::clamp(seconds, -most, most) * 1000))};
}

DateTime::DateTime(int64_t since1970)
    : milliseconds_(std::clamp<int64_t>(since1970, -62'135'596'800'000, 253'402'300'799'999)) {}

DateTime::DateTime(int year, int month, int day, int hour, int minute, int second) {
  using namespace std::chrono;
  auto first = std::chrono::year(std::clamp(year, 1, 9999)) / std::clamp(month, 1, 12) / 1;
  *this = DateTime(milliseconds(sys_days(first).time_since_epoch()).count()) +
      TimeSpan{((int64_t(day - 1) * 24 + hour) * 60 + minute) * 60'000 + int64_t(second) * 1000};
}

int DateTime::Year() const { return int(DateOf(milliseconds_).year()); }
int DateTime::Month() const { return int(unsigned(DateOf(milliseconds_).month())); }
int DateTime::Day() const { return int(unsigned(DateOf(milliseconds_).day())); }
int DateTime::DayOfWeek() const {
  return int(std::chrono::weekday(floor<std::chrono::days>(MomentOf(milliseconds_))).c_encoding());
}
TimeSpan DateTime::OfDay() const {
  Moment moment = MomentOf(milliseconds_);
  return {(moment - floor<std::chrono::days>(moment)).count()};
}

std::optional<DateTime> DateTime::Parse(std::string_view text) {
  int year = 0, month = 0, day = 0, hour = 0, minute = 0, second = 0;
  const int count = std::sscanf(std::string(text).c_str(), "%4d%*1[-/]%2d%*1[-/]%2d%*1[ T]%2d:%2d:%2d", &year, &month,
      &day, &hour, &minute, &second);
  const DateTime read(year, month, day, hour, minute, second);
  const bool isMoment = read.Year() == year && read.Month() == month && read.Day() == day && read.Hour() == hour &&
      read.Minute() == minute && read.Second() == second;  // no 31 February, no 25:00
  return count >= 3 && count != 4 && isMoment ? std::optional(read) : std::nullopt;
}

std::string DateTime::ToString(std::string_view format) const {
  std::string text;
  for (size_t i = 0; i < format.size();) {
    size_t width = std::min(format.find_first_not_of(format[i], i), format.size()) - i;
    int value = format[i] == 'y' ? Year()
        : format[i] == 'M'       ? Month()
        : format[i] == 'd'       ? Day()
        : format[i] == 'H'       ? Hour()
        : format[i] == 'm'       ? Minute()
        : format[i] == 's'       ? Second()
                                 : -1;
    std::string digits = std::to_string(value);
    if (value < 0) text += format.substr(i, width);
    else text += std::string(width - std::min(width, digits.size()), '0') + digits;
    i += width;
  }
  return text;
}
