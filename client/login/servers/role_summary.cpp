/*
 * Keeps a short text of name, level and role key per user and server in the preferences.
 * SummaryOfLevels writes it for the current server when a level is reported, and ReadRoleSummary
 * reads it back for a given server.
 */
#include "login/servers/role_summary.h"

#include "entity/surroundings.h"
#include "login/platform/user.h"
#include "platform/device/credential_store.h"
#include "platform/device/preferences.h"

static std::string KeyOf(const std::string& idx) {
  return "serverroleinfo_" + CredentialStore::Get("user") + "_" + idx;
}

std::optional<RoleSummary> ReadRoleSummary(const std::string& idx) {
  const std::string stored = Preferences::GetString(KeyOf(idx));
  if (stored.empty()) return std::nullopt;
  const auto parts = Split(stored, '-');
  // Nothing stored gives no value, while a text that doesn't split into three parts gives a
  // default summary.
  return parts.size() == 3 ? RoleSummary{std::string(parts[0]), ParseInt(parts[1]), ParseInt(parts[2])} : RoleSummary();
}

void SaveServerMaxLevelRoleInfo(const RoleSummary& role) {
  const std::string key = KeyOf(User::Current().Server().idx), stored = Preferences::GetString(key);
  const auto parts = Split(stored, '-');
  // Only a higher level replaces the entry: with 30 stored, 30 changes nothing and 31 is saved.
  if (stored.empty() || (parts.size() == 3 && ParseInt(parts[1]) < role.level))
    Preferences::SetString(key, Format("{0}-{1}-{2}", {role.name, role.level, role.roleKey}));
}

// Saves the player's level, for the list of servers.
class SummaryOfLevels : public PlayerLevels {
  void OnLevel(NetObject& player) override {
    SaveServerMaxLevelRoleInfo({player.Get(prop::Name), player.Get(prop::Level), player.Get(prop::RoleKey)});
  }
};
REGISTER(SummaryOfLevels);
