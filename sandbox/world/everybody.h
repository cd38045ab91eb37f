#pragma once  // To let all players share a list of what has happened lately, such as the winners of a draw: AddForAll
#include "sandbox/world/world.h"

namespace sandbox {

// A row at the end of a record that everybody has; the oldest ones go. A role that is made later begins with none.
//
//   AddForAll(p.world, LuckyOnes{.name = p.name, .thing = won}, 20);
template <class Row> void AddForAll(World& world, const Row& row, int most) {
  for (auto& [name, role] : world.accounts.AllRoles()) {
    auto rows = Row::Of(*role);
    while (rows.Count() >= most) rows.Remove(0);
    rows.Add(row);
  }
}

}  // namespace sandbox
