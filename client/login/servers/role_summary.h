#pragma once
#include <optional>
#include <string>

// The highest role that this account has shown on a server, for the list of servers. It outlasts the
// run, under the name of the account and the server's idx.
struct RoleSummary {
  std::string name;
  int level = 0, roleKey = 0;
};
std::optional<RoleSummary> ReadRoleSummary(const std::string& idx);  // empty when a "-" in the name confuses it

// On the chosen server. A lower level than the one that is known changes nothing, and nothing replaces a role
// whose name has a "-" in it.
void SaveServerMaxLevelRoleInfo(const RoleSummary& role);
