#pragma once  // To report a misspelt name, with the one that was probably meant: OrNearest(name, names)
#include <set>
#include <string>
#include <string_view>
#include <vector>

// Returns the known name that is most similar to `name`, or "" when none is. At most a third of its letters may differ,
// or `letters` of them.
std::string Nearest(std::string_view name, const std::set<std::string, std::less<>>& names, size_t letters = 0);
// Returns '; the nearest is "moon"'. If none is similar and there are only a few: "; there are moon, sun". Otherwise
// "".
std::string OrNearest(std::string_view name, const std::vector<std::string>& names);
