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

// Accounts and their roles. Any name signs up with its first password, of which only a digest is kept.
class Accounts {
 public:
  static constexpr int Slots = 4;  // roles of an account

  explicit Accounts(World& world) : world_(world) {}

  // "SALT:DIGEST" of a password, with a new salt where there is none; "" when it is too long. It takes some
  // milliseconds, on any thread.
  static std::string DigestOf(const std::string& password, std::string salt);
  std::string SaltOf(std::string_view account) const;  // "" for a new one
  // None: its salt is another one by now, since somebody else has signed up with that name.
  std::optional<ServerError> SignIn(const std::string& account, const std::string& digest);
  bool Knows(std::string_view account, std::string_view pass) const;  // it was given out by NewPass
  std::string NewPass(const std::string& account);  // lets the account in without its password

  std::vector<Ref<Player>> Roles(std::string_view account) const;  // by their slots
  Ref<Player> Role(std::string_view name) const;  // or a former one of his; none when nobody is called so
  Ref<Player> WithGuid(int64_t guid) const;                        // the same
  std::vector<Ref<Player>> Playing() const;                        // everybody who is there now
  const std::map<std::string, Ref<Player>, std::less<>>& AllRoles() const { return roles_; }
  ServerError Create(const std::string& account, int slot, const std::string& name, int roleKey, int head);
  ServerError MayBeCalled(const std::string& name, const std::string& account) const;  // a role of that account
  bool IsRefused(std::string_view name) const;  // as a name of anything
  ServerError Rename(Player& role, const std::string& name);
  ServerError Delete(std::string_view account, std::string_view name);

  // What Saves keeps.
  void Save(PackedMap& digests) const;  // by account
  void Restore(const std::string& account, const std::string& digest) { accounts_[account].digest = digest; }
  void Restore(const Ref<Player>& role);

 private:
  struct Account {
    std::string digest;  // of its password, see DigestOf
    std::deque<std::string> passes;  // the latest few
  };
  World& world_;
  std::map<std::string, Account, std::less<>> accounts_;
  std::map<std::string, Ref<Player>, std::less<>> roles_;
  std::unordered_map<int64_t, Ref<Player>> byGuid_;  // the same
};

}  // namespace sandbox
