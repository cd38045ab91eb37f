#include "sandbox/world/accounts.h"

#include <algorithm>
#include <random>

#include "base/text.h"
#include "sandbox/world/world.h"

namespace sandbox {

constexpr size_t MostAccounts = 10000, LongestAccount = 100;
constexpr int LongestName = 12;  // characters

ServerError Accounts::SignIn(const std::string& account, const std::string& password, const std::string& pass, bool isOnCross) {
  auto known = accounts_.find(account);
  if (known == accounts_.end()) {
    if (isOnCross || account.empty() || account.size() > LongestAccount || password.size() > LongestAccount) return WrongPassword;
    if (accounts_.size() >= MostAccounts) return ServerFull;
    accounts_[account].password = password;
    return NoError;
  }
  const bool hasPass = std::ranges::find(known->second.passes, pass) != known->second.passes.end();
  return hasPass || (!isOnCross && password == known->second.password) ? NoError : WrongPassword;
}

std::string Accounts::NewPass(const std::string& account) {
  std::random_device chance;
  std::string pass;
  for (int i = 0; i < 4; ++i) pass += FormatNumber(int64_t(chance()), "D10");
  std::deque<std::string>& passes = accounts_[account].passes;
  passes.push_back(pass);
  if (passes.size() > 8) passes.pop_front();
  return pass;
}

std::vector<Ref<Player>> Accounts::Roles(std::string_view account) const {
  std::vector<Ref<Player>> roles;
  for (auto& [name, role] : roles_) if (role->account == account) roles.push_back(role);
  std::ranges::sort(roles, {}, &Player::slot);
  return roles;
}

Ref<Player> Accounts::Role(std::string_view name) const {
  auto found = roles_.find(name);
  return found == roles_.end() ? nullptr : found->second;
}

bool Accounts::IsRefused(std::string_view name) const {
  const bool strange = std::ranges::any_of(name, [](unsigned char letter) { return letter <= ' ' || letter == 127 || std::strchr("<>\"\\,;:", letter); });
  return strange || name.empty() || CharCount(name) > LongestName || world_.tables.refusedNames.contains(LowerCase(name));
}

ServerError Accounts::Create(const std::string& account, int slot, const std::string& name, int roleKey, int head) {
  const std::vector<Ref<Player>> roles = Roles(account);
  auto isFree = [&](int place) { return place >= 0 && place < Slots && std::ranges::find(roles, place, &Player::slot) == roles.end(); };
  if (!isFree(slot)) for (slot = 0; slot < Slots && !isFree(slot);) ++slot;
  if (slot == Slots) return NoFreeSlot;
  if (IsRefused(name)) return NameRefused;
  if (roles_.contains(name)) return NameTaken;
  Ref<Player> role = New<Player>(world_, account, name, slot, roleKey);
  if (auto row = world_.tables.roles.find(roleKey); row != world_.tables.roles.end() && head >= 0 && head < int(row->second.heads.size()))
    role->Set("Head", row->second.heads[size_t(head)]);
  roles_[name] = role;
  return NoError;
}

ServerError Accounts::Delete(std::string_view account, std::string_view name) {
  Ref<Player> role = Role(name);
  if (!role || role->account != account) return NoSuchRole;
  if (role->client) return NotPossibleNow;
  roles_.erase(roles_.find(name));
  return NoError;
}

}  // namespace sandbox
