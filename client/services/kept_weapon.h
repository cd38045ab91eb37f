#pragma once  // To wear a weapon of fashion as soon as the player fights in its style: KeptWeapon
#include "net/role_here.h"
#include "platform/device/preferences.h"

// The weapon that the player has chosen last for its looks while he fought in another style. He holds it whenever he
// changes to its own. The device remembers it, for each role.
namespace KeptWeapon {
inline void Keep(int style, int weapon) {
  Preferences::SetInt(OfRole("CurrentFaction"), style);
  Preferences::SetInt(OfRole("CurrentWeapon"), weapon);
}
inline int Style() { return Preferences::GetInt(OfRole("CurrentFaction")); }
inline int Weapon() { return Preferences::GetInt(OfRole("CurrentWeapon")); }
}  // namespace KeptWeapon
