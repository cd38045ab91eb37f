#pragma once
#include "base/members.h"
#include "base/text.h"

inline std::vector<int> ParseInts(const std::vector<std::string>& texts) {
  std::vector<int> numbers;
  for (const std::string& text : texts) numbers.push_back(ParseInt(text));
  return numbers;
}

// For a row's Init. A table gives either the source column, or the list that the packer would make from it.
template <class T>
void ParseSource(const std::string& source, std::vector<T>& list, char between = ',') {
  if (!source.empty()) Parse(source, list, between);
}
