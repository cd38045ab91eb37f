#pragma once  // To format amounts and durations for players: GameItemUtil::FormatMoneyToString, FormatSecondToString
#include <chrono>
#include <string>

// Formats amounts and durations, with units from the language packs.
namespace GameItemUtil {
// "9999"; from 10,000 on such as "1.2" with the unit for ten thousand.
std::string FormatMoneyToString(int64_t amount, int decimalPlaces);
std::string FormatPurseToString(int64_t amount);  // up to "99999"; above that in ten thousands, rounded down
int64_t GetNumberDigit(int64_t number);  // lasting: the value of the first digit's place: 1, 10, 100 ...
int GetNumberDigitCount(int64_t number);  // 1 for negative numbers
std::string NumberInWords(int number);  // up to 99, such as the rank of a piece

std::string FormatSecondToString(double seconds);  // "1h1m1s"; with days above 24 hours
std::string FormatTimeSpanToString(std::chrono::seconds time);  // leaves out units that are 0
std::string TimeFloatParseString(float seconds);  // "01:02:03"
}  // namespace GameItemUtil

// Similar functions with other units. They leave out units that are 0, except for "0s".
namespace GameTools {
std::string FormatTimeByMsecond(int64_t milliseconds);
std::string FormatTimeBySceond(int64_t seconds);
std::string FormatTimeByMinute(int64_t minutes);
std::string FormatTimeByHour(int64_t hours);
std::string FormatTimeByDay(int64_t days);
std::string FormatTime(int value, const std::string& unit);  // "" if `value` is below 1
}  // namespace GameTools
