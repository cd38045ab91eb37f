#include "login/servers/role_summary.h"

#include "entity/surroundings.h"
#include "login/platform/platform_manager.h"
#include "login/platform/user.h"
#include "platform/device/preferences.h"

// Channels number their players each from 1 on.
static std::string KeyOf(const std::string& idx) {
  const std::string channel = PlatformManager::defaultAccount() ? "" : PlatformManager::Instance()->platformId + "_";
  return "serverroleinfo_" + channel + User::Current().account + "_" + idx;
}

// "NAME-LEVEL-ROLEKEY"; the name may have a "-" too.
std::optional<RoleSummary> ReadRoleSummary(const std::string& idx) {
  const std::string stored = Preferences::GetString(KeyOf(idx));
  const size_t key = stored.rfind('-'),
               level = key == stored.npos || key == 0 ? stored.npos : stored.rfind('-', key - 1);
  if (level == stored.npos || level == 0) return std::nullopt;
  return RoleSummary{
      stored.substr(0, level), ParseInt(stored.substr(level + 1, key - level - 1)), ParseInt(stored.substr(key + 1))};
}

void SaveServerMaxLevelRoleInfo(const RoleSummary& role) {
  const std::string& idx = User::Current().Server().idx;
  auto known = ReadRoleSummary(idx);
  if (known && known->level >= role.level) return;
  Preferences::SetString(KeyOf(idx), Format("{0}-{1}-{2}", {role.name, role.level, role.roleKey}));
}

void ForgetMissingRole(const std::vector<RoleInfo>& roles) {
  const std::string& idx = User::Current().Server().idx;
  auto known = ReadRoleSummary(idx);
  if (known && std::ranges::find(roles, known->name, &RoleInfo::RoleName) == roles.end())
    Preferences::SetString(KeyOf(idx), "");
}

// The list of servers shows how far the player has come on each.
class SummaryOfLevels : public PlayerLevels {
  void OnLevel(NetObject& player) override {
    SaveServerMaxLevelRoleInfo({player.Get(prop::Name), player.Get(prop::Level), player.Get(prop::RoleKey)});
  }
};
REGISTER(SummaryOfLevels);
