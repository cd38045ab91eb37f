#pragma once  // To tell of a misspelt name, and which was meant: OrNearest(name, names)
#include <set>
#include <string>
#include <string_view>
#include <vector>

// Of these names the one most like another that isn't among them; "" when all are far from it: at most a third of its
// letters may be wrong, or so many.
std::string Nearest(std::string_view name, const std::set<std::string, std::less<>>& names, size_t letters = 0);
// '; the nearest is "moon"', or of few that are all far from it "; there are moon, sun", or "".
std::string OrNearest(std::string_view name, const std::vector<std::string>& names);
