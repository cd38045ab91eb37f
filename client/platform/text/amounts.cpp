/*
 * Rewrites a number and its tag at the end of a list of letters into what players see. Read takes
 * the number off the list, has Briefly or OfSpan word it, and fills up with letters of code 0, so
 * that the list gets as long as number and tag were. Hide keeps letters in the list for the same
 * reason. OfSpan compares with the unit before, so the units of a span must be read in order.
 */
#include "platform/text/amounts.h"

#include <algorithm>

#include "base/text.h"

// Moves the point by `tens` places and shortens the result without losing a digit. "1.2" with 4 is "12k", "765.4" with
// 4 is "7.654M".
static std::string Briefly(std::string digits, int tens) {
  const size_t point = std::min(digits.find('.'), digits.size());
  size_t whole = point + size_t(std::clamp(tens, 1, 9));  // number of digits before the point
  std::erase(digits, '.');
  digits.resize(std::max(digits.size(), whole), '0');
  // "0.01" with 3 has the digits "0010", all before the point; 2 zeros go, which leaves "10". One
  // digit always stays, so that 0 gives "0".
  const size_t zeros = std::min(digits.find_first_not_of('0'), whole - 1);  // leading zeros, as in "0.01"
  digits.erase(0, zeros);
  whole -= zeros;
  const size_t thousands = std::min<size_t>((whole - 1) / 3, 3);
  whole -= thousands * 3;
  digits.insert(whole, ".");
  digits.resize(digits.find_last_not_of('0') + 1);
  if (digits.ends_with('.')) digits.pop_back();
  return digits + std::string("kMB").substr(thousands > 0 ? thousands - 1 : 3, 1);
}

std::string Amounts::TakeNumber() {
  const auto isOfNumber = [](const Letter& letter) {
    return (letter.code >= '0' && letter.code <= '9') || letter.code == '.';
  };
  std::string number;
  for (; !letters_.empty() && isOfNumber(letters_.back()); letters_.pop_back())
    number.insert(number.begin(), char(letters_.back().code));
  return number;
}

void Amounts::Hide(size_t begin, size_t end) {
  for (size_t at = begin; at < end; ++at) letters_[at].code = 0;
}

std::string Amounts::OfSpan(const std::string& number, std::string_view unit) {
  const size_t begin = letters_.size();
  if (begin > 0 && letters_.back().code == '/') return number;
  const bool goesOn = unitEnd_ > 0 && unitEnd_ <= begin &&
      std::all_of(letters_.begin() + long(unitEnd_), letters_.end(),
          [](auto& each) { return each.code == ' ' || each.code == 0; });
  if (!goesOn) units_ = 0;
  else if (units_ == 0) Hide(unitBegin_, begin);  // hides "0 days" in front of the hours
  unitBegin_ = begin;
  const bool isNone = ParseDouble(number) == 0;
  // In "9 d, 0 h, 56 min", the 9 is seen and makes units_ 1. The 0 isn't seen but counts, so
  // units_ is 2 and the 56 is left out too. If all units are 0, the last one stays visible.
  const bool isSeen = units_ == 0 || (units_ == 1 && !isNone);
  if (units_ > 0 || !isNone) ++units_;
  if (!isSeen) Hide(unitEnd_, begin);
  return isSeen ? Format("{0} {1}", {number, std::string(unit)}) : "";
}

bool Amounts::Read(std::string_view tag, int style, size_t places) {
  const bool isTime = tag.starts_with("time=");
  if (!isTime && !tag.starts_with("tens=")) return false;
  const std::string_view value = tag.substr(5);
  const std::string number = TakeNumber();
  const size_t end = letters_.size() + number.size() + places;
  const std::string seen = number.empty() ? "" : isTime ? OfSpan(number, value) : Briefly(number, ParseInt(value));
  if (isTime) unitEnd_ = end;
  for (size_t at = 0; at < seen.size();) letters_.push_back({.code = NextCharacter(seen, at), .style = style});
  letters_.resize(end, Letter{.style = style});
  return true;
}
