/*
 * Turns amounts and durations into short texts whose units come from GetLanguage. The functions of
 * GameItemUtil split a value by themselves, while those of GameTools form a chain: the larger
 * units are passed on to the next function, and the remainder is appended.
 */
#include "core/texts/numbers.h"

#include <algorithm>
#include <cmath>

#include "base/text.h"
#include "core/texts/language.h"

namespace GameItemUtil {

// 4321 gives 1000. Zero and negative numbers skip the loop and give 1.
int64_t GetNumberDigit(int64_t number) {
  int64_t place = 1;
  for (; number >= 10; number /= 10) place *= 10;
  return place;
}
int GetNumberDigitCount(int64_t number) {
  int count = 1;
  for (; number >= 10; number /= 10) ++count;
  return count;
}

// Builds the number from the words for its digits and for 10: 42 becomes 4, 10 and 2; 15 becomes
// 10 and 5; 20 becomes 2 and 10.
std::string NumberInWords(int number) {
  const auto word = [](int n) { return GetLanguage("Figure_" + std::to_string(n)); };
  const std::string units = number % 10 ? word(number % 10) : "";
  return number < 10 ? word(number) : (number < 20 ? "" : word(number / 10)) + word(10) + units;
}

// With one decimal place, 12345 becomes "1.2" and the first unit, and 250000000 becomes "2.5" and
// the second, which starts at nine digits. Negative amounts count as one digit and are written out
// in full.
std::string FormatMoneyToString(int64_t amount, int decimalPlaces) {
  const int digits = GetNumberDigitCount(amount);
  if (digits < 5) return std::to_string(amount);
  const bool small = digits < 9;
  const float share = float(amount) / (small ? 10'000.0f : 100'000'000.0f);
  const std::string unit = GetLanguage(small ? "stringui_82" : "stringui_84");
  return FormatNumber(share, "F" + std::to_string(decimalPlaces)) + unit;
}

std::string FormatPurseToString(int64_t amount) {
  return amount > 99'999 ? std::to_string(amount / 10'000) + GetLanguage("stringui_82") : std::to_string(amount);
}

std::string FormatSecondToString(double seconds) {
  if (seconds >= 60) seconds = std::nearbyint(seconds);  // otherwise 119.6 would be "1 minute 60 seconds"
  std::string text;
  // Exactly 24 hours are still shown as hours; 90000 seconds become 1 day, 1 hour, 0 minutes and 0
  // seconds.
  if (seconds / 3600 > 24) {
    text = std::to_string(int64_t(seconds / 86400)) + GetLanguage("text_ui_day");
    seconds = std::fmod(seconds, 86400);
  }
  if (seconds < 60) return text + NumberText(seconds) + GetLanguage("text_ui_second");
  const int64_t whole = int64_t(seconds);
  if (whole >= 3600) text += std::to_string(whole / 3600) + GetLanguage("text_ui_hour");
  text += std::to_string(whole / 60 % 60) + GetLanguage("text_ui_minute");
  return text + std::to_string(whole % 60) + GetLanguage("text_ui_second");
}

std::string FormatTimeSpanToString(std::chrono::seconds time) {
  const int64_t seconds = time.count();
  std::string text;
  for (auto [count, unit] : {std::pair(seconds / 86400, "text_ui_day"), {seconds / 3600 % 24, "text_ui_hour"},
           {seconds / 60 % 60, "text_ui_minute"}, {seconds % 60, "text_ui_second"}})
    if (count > 0) text += std::to_string(count) + GetLanguage(unit);
  return text;
}

std::string TimeFloatParseString(float seconds) {
  // The limits keep the conversion to an integer in range. Hours aren't split into days, so 90000
  // seconds give "25:00:00".
  const int64_t whole = int64_t(std::clamp(seconds, 0.0f, 1e15f));
  return Format("{0:D2}:{1:D2}:{2:D2}", {whole / 3600, whole / 60 % 60, whole % 60});
}

}  // namespace GameItemUtil

namespace GameTools {
using GameItemUtil::GetLanguage;

std::string FormatTime(int value, const std::string& unit) { return value < 1 ? "" : std::to_string(value) + unit; }

std::string FormatTimeByMsecond(int64_t milliseconds) { return FormatTimeBySceond(milliseconds / 1000); }
std::string FormatTimeBySceond(int64_t seconds) {
  const std::string unit = GetLanguage("system_91000066");
  // 3605 seconds become 1 hour and 5 seconds: the minute part is 0, and FormatTime drops it.
  return seconds < 1 ? "0" + unit : FormatTimeByMinute(seconds / 60) + FormatTime(int(seconds % 60), unit);
}
std::string FormatTimeByMinute(int64_t minutes) {
  return minutes < 1 ? ""
                     : FormatTimeByHour(minutes / 60) + FormatTime(int(minutes % 60), GetLanguage("system_91000065"));
}
std::string FormatTimeByHour(int64_t hours) {
  return hours < 1 ? "" : FormatTimeByDay(hours / 24) + FormatTime(int(hours % 24), GetLanguage("system_91000064"));
}
std::string FormatTimeByDay(int64_t days) {
  // Limited before the cast, since a larger count would not fit into an int.
  return FormatTime(int(std::min<int64_t>(days, INT32_MAX)), GetLanguage("system_91000063"));
}

}  // namespace GameTools
