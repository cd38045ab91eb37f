/*
 * Reads one number of a player, where a costume above 0 wins: Body 12 with FashionCloth 7 gives 7,
 * with FashionCloth 0 gives 12.
 */
#include "sandbox/world/seen_on.h"

#include "sandbox/world/player.h"

namespace sandbox {
int SeenOn(const Player& player, std::string_view property) {
  constexpr std::pair<const char*, const char*> over[] = {
      {"Body", "FashionCloth"}, {"Weapon", "FashionWeapon"}, {"Wing", "FashionWing"}};
  for (auto [own, clothes] : over)
    if (property == own && player.Int(clothes) > 0) return player.Int(clothes);
  return player.Int(property);
}
}  // namespace sandbox
