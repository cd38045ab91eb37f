#pragma once
#include <deque>
#include <map>
#include <optional>
#include <string>
#include <unordered_map>
#include <vector>

#include "sandbox/world/errors.h"
#include "sandbox/world/player.h"

namespace sandbox {

// Accounts and their roles. Any name signs up with its first password. Only a digest of the password is kept.
class Accounts {
 public:
  static constexpr int Slots = 4;  // most roles of an account

  explicit Accounts(World& world) : world_(world) {}

  // Returns "SALT:DIGEST" of a password, with a new salt if `salt` is empty, or "" if the password is too long. Takes
  // some milliseconds, on any thread.
  static std::string DigestOf(const std::string& password, std::string salt);
  std::string SaltOf(std::string_view account) const;  // "" for a new account
  // Returns none if the salt has changed, because somebody else has signed up with that name meanwhile.
  std::optional<ServerError> SignIn(const std::string& account, const std::string& digest);
  bool Knows(std::string_view account, std::string_view pass) const;  // true for a pass from NewPass
  std::string NewPass(const std::string& account);  // returns a pass that signs the account in without its password

  std::vector<Ref<Player>> Roles(std::string_view account) const;  // sorted by slot
  Ref<Player> Role(std::string_view name) const;  // by a current or former name, or none
  Ref<Player> WithGuid(int64_t guid) const;  // the same by its guid
  std::vector<Ref<Player>> Playing() const;  // everybody who is online
  const std::map<std::string, Ref<Player>, std::less<>>& AllRoles() const { return roles_; }
  ServerError Create(const std::string& account, int slot, const std::string& name, int roleKey, int head);
  // Checks a name for a role of that account.
  ServerError MayBeCalled(const std::string& name, const std::string& account) const;
  bool IsRefused(std::string_view name) const;  // true if nothing may have this name
  ServerError Rename(Player& role, const std::string& name);
  ServerError Delete(std::string_view account, std::string_view name);

  // Used by Saves.
  void Save(PackedMap& digests) const;  // by account
  void Restore(const std::string& account, const std::string& digest) { accounts_[account].digest = digest; }
  void Restore(const Ref<Player>& role);

 private:
  struct Account {
    std::string digest;  // of the password, see DigestOf
    std::deque<std::string> passes;  // the latest few
  };
  World& world_;
  std::map<std::string, Account, std::less<>> accounts_;
  std::map<std::string, Ref<Player>, std::less<>> roles_;
  std::unordered_map<int64_t, Ref<Player>> byGuid_;  // the same roles
};

}  // namespace sandbox
