#pragma once
#include <string>
#include <string_view>
#include <vector>

// What a column may hold that names nothing, by the words beside it, see Naming:
//
//   "count"                     whole, and at least 1; values.cpp has these words
//   "1 to 5", "0 to 1.0"        a number within bounds, whole unless one of them has a point
//   "one of 1=hunts 2=gathers"  nothing else; behind "=" stands what it means
namespace Values {
inline constexpr std::string_view OneOf = "one of ";

bool IsKind(std::string_view words);
std::vector<std::string_view> Words();  // "count" and its like
std::string Mistake(std::string_view kind, std::string_view value);  // '"0" is too little: 1 is the least'; "" is none
bool IsDate(std::string_view date);  // "2026-02-28", but not "2026-02-30"
int MinutesOf(std::string_view time);  // from midnight; -1 for what is no time
}  // namespace Values
