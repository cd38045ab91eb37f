#pragma once  // To wear a weapon of fashion as soon as the player fights in its style: KeptWeapon
#include "net/net_object_manager.h"
#include "platform/device/preferences.h"

// A weapon that the player has chosen for its looks, while he fights in another style. He holds it as soon as he
// changes to its own; from then on the server knows. The device remembers one, and for whom.
namespace KeptWeapon {
inline std::string Owner() { return MainPlayer() ? MainPlayer()->GetPropString("Name") : ""; }
inline void Keep(int style, int weapon) {
  Preferences::SetInt("CurrentFaction", style);
  Preferences::SetInt("CurrentWeapon", weapon);
  Preferences::SetString("CurrentWeaponOwner", Owner());
}
inline void Forget(int weapon) { if (Preferences::GetInt("CurrentWeapon") == weapon) Keep(0, 0); }
inline int Take(int style) {  // 0: there is none
  const bool isHis = style > 0 && style == Preferences::GetInt("CurrentFaction") &&
      Preferences::GetString("CurrentWeaponOwner") == Owner();
  const int weapon = isHis ? Preferences::GetInt("CurrentWeapon") : 0;
  if (isHis) Forget(weapon);
  return weapon;
}
}  // namespace KeptWeapon
