#pragma once  // To wear a weapon of fashion as soon as the player fights in its style: KeptWeapon
#include "net/role_here.h"
#include "platform/device/preferences.h"

// A weapon that the player has chosen for its looks, while he fights in another style: one for each. He holds it as
// soon as he changes to its own; from then on the server knows. The device remembers them, and for whom.
namespace KeptWeapon {
inline std::string KeyOf(int style) { return OfRole(Format("CurrentWeapon/{0}", {style})); }
inline void Keep(int style, int weapon) {
  Preferences::SetInt("CurrentFaction", style);  // the latest
  Preferences::SetInt("CurrentWeapon", weapon);
  Preferences::SetInt(KeyOf(style), weapon);
}
inline void Forget(int weapon) {
  constexpr int styles = 9;
  for (int style = 1; style <= styles; ++style)
    if (Preferences::GetInt(KeyOf(style)) == weapon) Keep(style, 0);
}
inline int Take(int style) {  // 0: there is none
  const int weapon = Preferences::GetInt(KeyOf(style));
  if (weapon > 0) Keep(style, 0);
  return weapon;
}
}  // namespace KeptWeapon
