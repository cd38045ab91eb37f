#pragma once
#include <optional>
#include <string>

// The character with the highest level that this account has on a server, for the list of servers. It is saved under
// the account's name and the server's idx.
struct RoleSummary {
  std::string name;
  int level = 0, roleKey = 0;
};
// None if nothing is saved; an empty one if its name has a "-", which breaks the format.
std::optional<RoleSummary> ReadRoleSummary(const std::string& idx);

// Saves a character of the chosen server if its level is higher than the saved one. A saved name with "-" in it is
// never replaced.
void SaveServerMaxLevelRoleInfo(const RoleSummary& role);
