/*
 * Writes times with strftime in the locale that the environment names, whatever locale the program
 * itself uses.
 */
#include "platform/device/local_format.h"

#include <clocale>
#include <ctime>

static std::string Write(DateTime time, const char* format) {
  // Made once and kept. It is null if the system lacks that locale; the program's current one then
  // serves below.
  static const locale_t device = newlocale(LC_TIME_MASK, "", nullptr);
  std::tm parts{};
  // std::tm counts years from 1900 and months from 0: March 2024 is 124 and 2.
  parts.tm_year = time.Year() - 1900;
  parts.tm_mon = time.Month() - 1;
  parts.tm_mday = time.Day();
  parts.tm_hour = time.Hour();
  parts.tm_min = time.Minute();
  parts.tm_sec = time.Second();
  parts.tm_wday = time.DayOfWeek();
  char text[128] = "";
  if (device) strftime_l(text, sizeof text, format, &parts, device);
  else std::strftime(text, sizeof text, format, &parts);
  return text;
}

// The device has only a format with seconds. It shows whether hours go up to 12 or 24.
std::string ShortTime(DateTime time) {
  // One o'clock in the afternoon is the probe: "13:00:00" means 24 hours, while "01:00:00 PM"
  // means 12.
  const std::string afternoon = Write(DateTime(2000, 1, 1, 13), "%X");
  return Write(time, afternoon.starts_with("13") ? "%H:%M" : "%-I:%M %p");
}
std::string DateAndTime(DateTime time) { return Write(time, "%x %X"); }
std::string DateAndShortTime(DateTime time) { return Write(time, "%x ") + ShortTime(time); }
