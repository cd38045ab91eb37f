#pragma once
#include <compare>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

struct TimeSpan {
  int64_t milliseconds = 0;

  static TimeSpan FromSeconds(double seconds);
  static TimeSpan FromDays(double days) { return FromSeconds(days * 86400); }
  double TotalDays() const { return TotalSeconds() / 86400; }
  double TotalMinutes() const { return TotalSeconds() / 60; }
  double TotalSeconds() const { return double(milliseconds) / 1000; }
  int Days() const { return int(milliseconds / 86'400'000); }  // whole days; Hours() and the others give the rest
  int Hours() const { return int(milliseconds / 3'600'000 % 24); }
  int Minutes() const { return int(milliseconds / 60'000 % 60); }
  int Seconds() const { return int(milliseconds / 1000 % 60); }
  auto operator<=>(const TimeSpan&) const = default;
};

// A date and time without a time zone. Years 1 to 9999; anything outside becomes the nearest end.
class DateTime {
 public:
  DateTime() = default;  // the start of 1970
  explicit DateTime(int64_t millisecondsSince1970);
  DateTime(int year, int month, int day, int hour = 0, int minute = 0, int second = 0);  // 31 February becomes 3 March

  int Year() const;
  int Month() const;
  int Day() const;
  int Hour() const { return OfDay().Hours(); }
  int Minute() const { return OfDay().Minutes(); }
  int Second() const { return OfDay().Seconds(); }
  int DayOfWeek() const;  // 0 is Sunday
  DateTime Date() const { return *this - OfDay(); }  // midnight of the same day
  TimeSpan OfDay() const;  // time since midnight
  int64_t Milliseconds() const { return milliseconds_; }

  DateTime operator+(TimeSpan span) const { return DateTime(milliseconds_ + span.milliseconds); }
  DateTime operator-(TimeSpan span) const { return DateTime(milliseconds_ - span.milliseconds); }
  TimeSpan operator-(DateTime other) const { return {milliseconds_ - other.milliseconds_}; }
  auto operator<=>(const DateTime&) const = default;

  static std::optional<DateTime> Parse(std::string_view text);  // "2026-05-01", "2026/5/1 9:30", "2026-05-01T09:30:15"

  // Writes it in a format such as "yyyy-MM-dd HH:mm:ss". A single letter, as in "M/d", writes no leading 0.
  std::string ToString(std::string_view format) const;

 private:
  int64_t milliseconds_ = 0;
};
