#pragma once  // To write amounts and durations as players read them: GameItemUtil::FormatMoneyToString, FormatSecondToString
#include <chrono>
#include <string>

// Amounts and durations as the player reads them, with units from the language packs.
namespace GameItemUtil {
std::string FormatMoneyToString(int64_t amount, int decimalPlaces);  // "9999", "1.2" and the unit for ten thousand
std::string FormatPurseToString(int64_t amount);  // "99999"; above it whole ten thousands, never more than there is
int64_t GetNumberDigit(int64_t number);  // lasting: 1, 10, 100 ...: the place of the first digit
int GetNumberDigitCount(int64_t number);  // 1 for negative numbers

std::string FormatSecondToString(double seconds);  // "1h1m1s"; above 24 hours with days
std::string FormatTimeSpanToString(std::chrono::seconds time);  // leaves out the units that are 0
std::string TimeFloatParseString(float seconds);  // "01:02:03"
}  // namespace GameItemUtil

// Another family with units of its own; it leaves out what is 0, except for "0s".
namespace GameTools {
std::string FormatTimeByMsecond(int64_t milliseconds);
std::string FormatTimeBySceond(int64_t seconds);
std::string FormatTimeByMinute(int64_t minutes);
std::string FormatTimeByHour(int64_t hours);
std::string FormatTimeByDay(int64_t days);
std::string FormatTime(int value, const std::string& unit);  // "" below 1
}  // namespace GameTools
