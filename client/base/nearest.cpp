#include "base/nearest.h"

#include <algorithm>
#include <utility>

static size_t ChangedLetters(std::string_view a, std::string_view b) {  // two swapped letters count as one change
  std::vector<size_t> above, row(b.size() + 1);
  for (size_t i = 0; i <= b.size(); ++i) row[i] = i;
  for (size_t i = 1; i <= a.size(); ++i) {
    std::vector<size_t> next{i};
    for (size_t k = 1; k <= b.size(); ++k) {
      next.push_back(std::min({row[k] + 1, next[k - 1] + 1, row[k - 1] + (a[i - 1] != b[k - 1])}));
      const bool haveSwapped = i > 1 && k > 1 && a[i - 1] == b[k - 2] && a[i - 2] == b[k - 1];
      if (haveSwapped) next[k] = std::min(next[k], above[k - 2] + 1);
    }
    above = std::exchange(row, std::move(next));
  }
  return row.back();
}

std::string Nearest(std::string_view name, const std::set<std::string, std::less<>>& names, size_t letters) {
  std::string nearest;
  size_t least = (letters ? letters : std::max<size_t>(1, name.size() / 3)) + 1;
  for (const std::string& each : names) {
    if (std::max(each.size(), name.size()) - std::min(each.size(), name.size()) >= least) continue;
    if (const size_t changed = ChangedLetters(each, name); changed < least) {
      least = changed;
      nearest = each;
    }
  }
  return nearest;
}

std::string OrNearest(std::string_view name, const std::vector<std::string>& names) {
  const std::string nearest = Nearest(name, {names.begin(), names.end()});
  if (!nearest.empty()) return "; the nearest is \"" + nearest + "\"";
  constexpr size_t few = 30;
  std::string list;
  if (names.size() <= few)
    for (const std::string& each : names) list += (list.empty() ? "; there are " : ", ") + each;
  return list;
}
