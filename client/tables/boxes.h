#pragma once  // To know whether a soul or rune may go into the box where it is worn, now or later: IsForBox
#include <algorithm>
#include <vector>

#include "core/config/loader_of.h"

// True if a place is free for the item, or if it has a better colour than the worn item of its kind. Kinds are bits,
// and a box never holds two of the same kind. `worn` are the items in the places that it could take. `places` is how
// many such places there will ever be, so players keep items for places that open later.
template <class Kind>  // SoulMainCfg or RuneMainCfg
bool IsForBox(const Kind& thing, const std::vector<Row<Kind>>& worn, int places) {
  auto rival = std::ranges::find_if(worn, [&](auto& each) { return (each->MSType & thing.MSType) != 0; });
  return rival == worn.end() ? int(worn.size())<places : thing.Color>(*rival)->Color;
}
