#pragma once  // To know whether a soul or rune is good for the box in which it is worn, now or once another place opens: IsForBox
#include <algorithm>
#include <vector>

#include "core/config/loader_of.h"

// The boxes for souls and runes hold no two that share a kind, a bit mask. `worn` are those in the places that it could
// take, `places` how many of these there will ever be: whoever has it before its place opens keeps it until then.
template <class Kind>  // SoulMainCfg or RuneMainCfg
bool IsForBox(const Kind& thing, const std::vector<Row<Kind>>& worn, int places) {
  auto rival = std::ranges::find_if(worn, [&](auto& each) { return (each->MSType & thing.MSType) != 0; });
  return rival == worn.end() ? int(worn.size())<places : thing.Color>(*rival)->Color;
}
