#pragma once
#include <string>
#include <string_view>
#include <vector>

// The words for columns with plain values, see Naming:
//
//   "count"                     a whole number, at least 1. values.cpp lists these words
//   "1 to 5", "0 to 1.0"        a number in this range; a whole one, unless a limit has a point
//   "one of 1=hunts 2=gathers"  one of these; the meaning follows "="
namespace Values {
inline constexpr std::string_view OneOf = "one of ";

bool IsKind(std::string_view words);
std::vector<std::string_view> Words();  // "count" and the others
std::string Mistake(std::string_view kind, std::string_view value);  // '"0" is too small: 1 is the least', or ""
bool IsDate(std::string_view date);  // true for "2026-02-28", false for "2026-02-30"
int MinutesOf(std::string_view time);  // minutes since midnight; -1 if it isn't a time
}  // namespace Values
