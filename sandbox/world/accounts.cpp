/*
 * Keeps the accounts and roles of a world in memory: signs accounts up and in, hands out passes,
 * and creates, finds, renames and deletes roles. To sign in, a caller takes the salt from SaltOf,
 * makes a digest with DigestOf and gives it to SignIn, so the slow step needs none of the maps. A
 * role stands in two maps, by name and by guid, which have to change together. Create and Rename
 * ask MayBeCalled first, which also looks at the former names in the state of the world.
 */
#include "sandbox/world/accounts.h"

#include <openssl/evp.h>

#include <algorithm>
#include <random>

#include "base/text.h"
#include "platform/device/hash.h"
#include "platform/device/secret.h"
#include "sandbox/world/moments.h"
#include "sandbox/world/packed_map.h"
#include "sandbox/world/world.h"

namespace sandbox {

// Bytes: a field of the client takes 40 letters of any kind.
constexpr size_t MostAccounts = 10000, LongestAccount = 200;
constexpr size_t SaltLength = 32;
constexpr int LongestName = 12;  // characters

// Only the account that had a name may use it again, because other players still know its role by that name.
struct FormerName {
  FIELD(std::string, name);
  FIELD(std::string, account);
  FIELD(int64_t, role);
};
struct FormerNames {
  FIELD(std::vector<FormerName>, all);
};

// A salt of 32 letters or more is used as it is, so the same password gives the same text again. A
// shorter one is filled up with random numbers of ten digits: an empty salt grows to 40 letters in
// four steps.
std::string Accounts::DigestOf(const std::string& password, std::string salt) {
  // Stored digests don't contain this number, so with another value the known passwords would no
  // longer fit.
  constexpr int Rounds = 10'000;
  if (password.size() > LongestAccount) return {};
  std::random_device chance;
  while (salt.size() < SaltLength) salt += FormatNumber(int64_t(chance()), "D10");
  unsigned char digest[32];
  if (!PKCS5_PBKDF2_HMAC(password.data(), int(password.size()), reinterpret_cast<const unsigned char*>(salt.data()),
          int(salt.size()), Rounds, EVP_sha256(), sizeof digest, digest))
    throw std::runtime_error("no digest of a password");
  return salt + ":" + HexDigits(digest);
}

static std::string_view SaltIn(std::string_view digest) { return digest.substr(0, digest.find(':')); }
std::string Accounts::SaltOf(std::string_view account) const {
  auto known = accounts_.find(account);
  return known == accounts_.end() ? "" : std::string(SaltIn(known->second.digest));
}

std::optional<ServerError> Accounts::SignIn(const std::string& account, const std::string& digest) {
  if (account.empty() || account.size() > LongestAccount || digest.empty()) return WrongPassword;
  auto known = accounts_.find(account);
  if (known == accounts_.end()) {
    if (accounts_.size() >= MostAccounts) return ServerFull;
    accounts_[account].digest = digest;
    return NoError;
  }
  if (SaltIn(known->second.digest).size() < SaltLength) return WrongPassword;  // damaged: no password fits
  // Two clients can both get an empty salt for a new name and make their own. The first one signs
  // up. The digest of the second can't be compared, since its salt differs, and must be made
  // again.
  if (SaltIn(digest) != SaltIn(known->second.digest)) return std::nullopt;
  return digest == known->second.digest ? NoError : WrongPassword;
}
bool Accounts::Knows(std::string_view account, std::string_view pass) const {
  auto known = accounts_.find(account);
  return known != accounts_.end() && std::ranges::count(known->second.passes, pass) > 0;
}

// Call it after SignIn: for an unknown account it would add an entry without a digest, which
// SignIn then refuses.
std::string Accounts::NewPass(const std::string& account) {
  const std::string pass = NewSecret();
  std::deque<std::string>& passes = accounts_[account].passes;
  passes.push_back(pass);
  if (passes.size() > 8) passes.pop_front();
  return pass;
}

void Accounts::Save(PackedMap& digests) const {
  for (auto& [name, account] : accounts_) digests[name].WriteText(account.digest);
}

std::vector<Ref<Player>> Accounts::Roles(std::string_view account) const {
  std::vector<Ref<Player>> roles;
  for (auto& [name, role] : roles_)
    if (role->account == account) roles.push_back(role);
  std::ranges::sort(roles, {}, &Player::slot);
  return roles;
}

Ref<Player> Accounts::Role(std::string_view name) const {
  auto found = roles_.find(name);
  if (found != roles_.end()) return found->second;
  // A current name comes first, because the account may have given a former name to another of its
  // roles. For a deleted role, WithGuid finds nothing.
  const auto& former = world_.State<FormerNames>().all;
  const auto kept = std::ranges::find(former, name, &FormerName::name);
  return kept == former.end() ? nullptr : WithGuid(kept->role);
}

void Accounts::Restore(const Ref<Player>& role) {
  roles_[role->name] = role;
  byGuid_[role->guid] = role;
}
Ref<Player> Accounts::WithGuid(int64_t guid) const {
  auto found = byGuid_.find(guid);
  return found == byGuid_.end() ? nullptr : found->second;
}
std::vector<Ref<Player>> Accounts::Playing() const {
  std::vector<Ref<Player>> playing;
  for (auto& [name, role] : roles_)
    if (role->client) playing.push_back(role);
  return playing;
}

// True for letters that can't be seen, change the writing direction or are missing in the game's font. With them, a
// name could look like another player's.
static bool IsStrange(char32_t letter) {
  constexpr std::pair<char32_t, char32_t> unseen[] = {{0, ' '}, {0x7F, 0xA0}, {0xAD, 0xAD}, {0x34F, 0x34F},
      {0x530, 0x10FF}, {0x115F, 0x1160}, {0x1200, 0x1DFF}, {0x2000, 0x200F}, {0x2028, 0x202F}, {0x205F, 0x206F},
      {0x2800, 0x2800}, {0x3000, 0x3000}, {0x3164, 0x3164}, {0xFE00, 0xFE0F}, {0xFEFF, 0xFEFF}, {0xFFA0, 0xFFA0},
      {0xFFF0, 0x10FFFF}};
  // strchr compares single bytes: without the limit, 0x13C would be cut to 0x3C and pass for '<'.
  return std::ranges::any_of(unseen, [=](auto& range) { return letter >= range.first && letter <= range.second; }) ||
      (letter < 127 && std::strchr("<>\"\\,;:#", int(letter)));
}

// An empty name is refused as well: it has nothing but digits, so it counts as a number.
bool Accounts::IsRefused(std::string_view name) const {
  bool strange = false;
  for (size_t at = 0; at < name.size() && !strange;) strange = IsStrange(NextCharacter(name, at));
  // The texts of the game have a name for such numbers.
  const bool isNumber = name.find_first_not_of("0123456789") == name.npos;
  return strange || isNumber || CharCount(name) > LongestName || world_.tables.IsRefused(name);
}

ServerError Accounts::Create(const std::string& account, int slot, const std::string& name, int roleKey, int head) {
  const std::vector<Ref<Player>> roles = Roles(account);
  auto isFree = [&](int place) {
    return place >= 0 && place < Slots && std::ranges::find(roles, place, &Player::slot) == roles.end();
  };
  // A taken or impossible slot is replaced by the lowest free one: with 0 and 2 taken, a wish for
  // 2 gives 1. With all four taken, the loop stops at Slots.
  if (!isFree(slot))
    for (slot = 0; slot < Slots && !isFree(slot);) ++slot;
  if (slot == Slots) return NoFreeSlot;
  if (const ServerError problem = MayBeCalled(name, account)) return problem;
  Ref<Player> role = New<Player>(world_, account, name, slot, ++world_.lastGuid, roleKey);
  role->GiveFirstThings();
  if (auto row = world_.tables.roles.find(roleKey);
      row != world_.tables.roles.end() && head >= 0 && head < int(row->second.heads.size()))
    role->Set(prop::Head, row->second.heads[size_t(head)]);
  // Has to come before NewRole, so that whatever acts on it can find the role by name or guid.
  Restore(role);
  NewRole(*role);
  return NoError;
}

// A space has an error of its own, so it is looked for before IsRefused, which would refuse it
// too.
ServerError Accounts::MayBeCalled(const std::string& name, const std::string& account) const {
  if (name.find(' ') != name.npos) return NameHasSpace;
  if (IsRefused(name)) return NameRefused;
  const auto& former = world_.State<FormerNames>().all;
  const auto kept = std::ranges::find(former, name, &FormerName::name);
  return roles_.contains(name) || (kept != former.end() && kept->account != account) ? NameTaken : NoError;
}
ServerError Accounts::Rename(Player& role, const std::string& name) {
  if (const ServerError problem = MayBeCalled(name, role.account)) return problem;
  const std::string before = role.name;
  // The key of an entry can only change outside of the map. The role must be in roles_, or there
  // is no entry to change. byGuid_ stays as it is, because the guid does.
  auto entry = roles_.extract(before);
  entry.key() = role.name = name;
  roles_.insert(std::move(entry));
  auto& former = world_.State<FormerNames>().all;
  // Keeps each former name only once. When a role goes from A to B and back to A, the entry for A
  // is removed and only B is left.
  std::erase_if(former, [&](const FormerName& kept) { return kept.name == name || kept.name == before; });
  FormerName& kept = former.emplace_back();
  kept.name = before;
  kept.account = role.account;
  kept.role = role.guid;
  role.Set(prop::Name, name);
  Renamed(role, before);
  return NoError;
}

ServerError Accounts::Delete(std::string_view account, std::string_view name) {
  auto found = roles_.find(name);
  Ref<Player> role = found == roles_.end() ? nullptr : found->second;
  if (!role || role->account != account) return NoSuchRole;
  if (role->client) return NotPossibleNow;
  role->Back();  // nobody has to wait for this role any more
  Deleted(*role);
  byGuid_.erase(role->guid);
  // Looked up anew, because Back and Deleted have run since `found` was set. The role must still
  // have this name here.
  roles_.erase(roles_.find(name));
  return NoError;
}

}  // namespace sandbox
