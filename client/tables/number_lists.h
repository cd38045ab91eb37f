#pragma once
#include "base/text.h"

inline std::vector<int> ParseInts(const std::vector<std::string>& texts) {
  std::vector<int> numbers;
  for (const std::string& text : texts) numbers.push_back(ParseInt(text));
  return numbers;
}

// Lists of lists, as sources of tables write them: "6101,6102;6103".
inline std::vector<std::vector<int>> NumberLists(std::string_view text) {
  std::vector<std::vector<int>> lists;
  for (std::string_view list : SplitList(text, ';')) {
    lists.emplace_back();
    for (std::string_view number : Split(list, ',')) lists.back().push_back(ParseInt(number));
  }
  return lists;
}
