#pragma once
#include "base/text.h"

inline std::vector<int> ParseInts(const std::vector<std::string>& texts) {
  std::vector<int> numbers;
  for (const std::string& text : texts) numbers.push_back(ParseInt(text));
  return numbers;
}
