/*
 * Recognizes the words for plain values, and checks values against them. BoundsOf turns both the
 * listed words and ranges such as "1 to 5" into Bounds, so IsKind and Mistake agree on what a
 * range is. Choices, times and dates have their own checks. A mistake is returned as a sentence,
 * and "" means that there is none.
 */
#include "packer/naming/values.h"

#include <algorithm>
#include <chrono>
#include <optional>

#include "base/text.h"

namespace {
// Both limits are themselves allowed. `kind` is a view, and for a range it points into the
// caller's text.
struct Bounds {
  std::string_view kind;
  double least, most;
  bool isWhole;
};
// It is compared like other limits, so a number beyond it still counts as too large.
constexpr double Endless = 1e18;
constexpr Bounds bounds[] = {
    {"number", -Endless, Endless, false}, {"amount", 0, Endless, true}, {"count", 1, Endless, true},
    {"price", 1, Endless, true}, {"percent", 0, 100, false}, {"chance", 0, 1, false},
    {"weekday", 0, 6, true},  // from Sunday on
    {"level", 0, Endless, true}  // Kinds knows the highest
};

std::optional<Bounds> BoundsOf(std::string_view kind) {
  if (auto known = std::ranges::find(bounds, kind, &Bounds::kind); known != std::end(bounds)) return *known;
  // In "1 to 5", " to " is at 1, so the limits are the text before it and the text from 1 + 4 on.
  // If either isn't a number, the words aren't a range.
  const size_t to = kind.find(" to ");
  if (to == kind.npos) return std::nullopt;
  const auto least = ToNumber<double>(kind.substr(0, to)), most = ToNumber<double>(kind.substr(to + 4));
  if (!least || !most) return std::nullopt;
  // The spelling decides, not the number: "0 to 1.0" allows 0.5, but "0 to 1" doesn't.
  return Bounds{kind, *least, *most, kind.find('.') == kind.npos};
}

std::string MistakeOfNumber(const Bounds& bounds, std::string_view value) {
  const std::optional<double> number = ToNumber<double>(value);
  if (!number) return Format("\"{0}\" is not a number", {value});
  // Looks for a point in the text, so "5.0" is refused, too.
  if (bounds.isWhole && value.find('.') != value.npos) return Format("\"{0}\" is not a whole number", {value});
  if (*number < bounds.least) return Format("\"{0}\" is too small: {1} is the least", {value, bounds.least});
  if (*number > bounds.most) return Format("\"{0}\" is too large: {1} is the most", {value, bounds.most});
  return "";
}

// Checks a value against a description such as "one of 1=hunts 2=talks_to_somebody".
std::string MistakeOfChoice(std::string_view known, std::string_view value) {
  std::string list;
  // Spaces separate the choices, so a meaning is written with "_" instead. For "1=hunts
  // 2=talks_to_somebody", the value 3 gives the list "1 (hunts), 2 (talks to somebody)".
  for (std::string_view each : Split(known, ' ')) {
    const size_t equals = each.find('=');
    if (each.substr(0, equals) == value) return "";
    list += (list.empty() ? "" : ", ") + std::string(each.substr(0, equals));
    if (equals != each.npos) list += " (" + ReplaceAll(std::string(each.substr(equals + 1)), "_", " ") + ")";
  }
  return Format("\"{0}\" is not one of {1}", {value, list});
}
}  // namespace

namespace Values {
bool IsKind(std::string_view words) {
  return words.starts_with(OneOf) || words == "time" || words == "date" || BoundsOf(words);
}

std::vector<std::string_view> Words() {
  std::vector<std::string_view> words{"time", "date"};
  for (const Bounds& each : bounds) words.push_back(each.kind);
  return words;
}

bool IsDate(std::string_view date) {
  const auto parts = Split(date, '-');
  // ok() knows the length of each month and leap years: "2028-02-29" is a day, but "2026-02-29"
  // isn't.
  if (parts.size() != 3) return false;
  return std::chrono::year_month_day(std::chrono::year(ParseInt(parts[0])),
      std::chrono::month(unsigned(ParseInt(parts[1]))), std::chrono::day(unsigned(ParseInt(parts[2]))))
      .ok();
}

// Seconds may follow, but don't change the result: "09:30" and "09:30:15" both give 9 * 60 + 30 =
// 570.
int MinutesOf(std::string_view time) {
  const auto parts = Split(time, ':');
  if (parts.size() != 2 && parts.size() != 3) return -1;
  // Each part needs exactly two digits, so "9:30" isn't a time. This also keeps signs and spaces
  // away from ParseInt.
  for (std::string_view part : parts)
    if (part.size() != 2 || part.find_first_not_of("0123456789") != part.npos) return -1;
  const int hours = ParseInt(parts[0]), minutes = ParseInt(parts[1]);
  // The last minute is 23:59, which gives 1439; "24:00" gives -1.
  return hours < 24 && minutes < 60 ? hours * 60 + minutes : -1;
}

std::string Mistake(std::string_view kind, std::string_view value) {
  if (kind.starts_with(OneOf)) return MistakeOfChoice(kind.substr(OneOf.size()), value);
  if (kind == "time") return MinutesOf(value) >= 0 ? "" : Format("\"{0}\" is not a time such as 09:30", {value});
  if (kind == "date") return IsDate(value) ? "" : Format("there is no day \"{0}\"", {value});
  // Call this only with kinds that IsKind accepts: the result of BoundsOf is used without checking
  // that there is one.
  return MistakeOfNumber(*BoundsOf(kind), value);
}
}  // namespace Values
