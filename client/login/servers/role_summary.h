#pragma once
#include <optional>
#include <string>

#include "net/wire/server_messages.h"

// The highest role that this account has shown on a server, for the list of servers. It outlasts the
// run, under the name of the account and the server's idx.
struct RoleSummary {
  std::string name;
  int level = 0, roleKey = 0;
};
std::optional<RoleSummary> ReadRoleSummary(const std::string& idx);

// On the chosen server; a lower level than the one that is known changes nothing.
void SaveServerMaxLevelRoleInfo(const RoleSummary& role);

// These are all roles on the chosen server: who is no longer among them is forgotten.
void ForgetMissingRole(const std::vector<RoleInfo>& roles);
