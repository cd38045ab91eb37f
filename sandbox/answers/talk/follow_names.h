#pragma once  // To keep the names in a record right when players rename themselves: FollowNames<&Friends::name>()
#include "sandbox/answers/answers.h"

namespace sandbox {

// Call it once in the feature's ANSWERS, for a record that every player has. It writes the new names, and removes rows
// of deleted roles.
template <auto name>
void FollowNames();

namespace follow_names {
template <class Row>
Row RowWith(std::string Row::*);
template <auto name>
void InAll(World& world, const std::string& whose, const std::string* now) {
  using Row = decltype(RowWith(name));
  for (auto& [role, who] : world.accounts.AllRoles()) {
    auto rows = Row::Of(who);
    for (int row = rows.IndexOf(name, whose); row >= 0; row = rows.IndexOf(name, whose)) {
      if (now) rows.Set(row, name, *now);
      else rows.Remove(row);
    }
  }
}
}  // namespace follow_names

template <auto name>
void FollowNames() {
  When(Renamed, [](Player& p, const std::string& before) { follow_names::InAll<name>(p.world, before, &p.name); });
  When(Deleted, [](Player& p) { follow_names::InAll<name>(p.world, p.name, nullptr); });
}

}  // namespace sandbox
