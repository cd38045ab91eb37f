#pragma once  // To use a chosen weapon skin as soon as the player switches to its fighting style: KeptWeapon
#include "net/role_here.h"
#include "platform/device/preferences.h"

// The weapon skin that the player chose last while using another fighting style. It appears when the player switches to
// its own style. The device stores it for each role.
namespace KeptWeapon {
inline void Keep(int style, int weapon) {
  Preferences::SetInt(OfRole("CurrentFaction"), style);
  Preferences::SetInt(OfRole("CurrentWeapon"), weapon);
}
inline int Style() { return Preferences::GetInt(OfRole("CurrentFaction")); }
inline int Weapon() { return Preferences::GetInt(OfRole("CurrentWeapon")); }
}  // namespace KeptWeapon
