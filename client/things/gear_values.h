#pragma once
#include "net/net_object.h"
#include "things/worn_things.h"

// What a piece of equipment says of itself: where it is worn, as which kind of weapon, and when it goes back.
inline int PlaceToWear(const Ref<NetObject>& piece) {
  return GameItemUtil::GetIDforEquipType(piece->GetPropString("EquipType"));
}
inline int WeaponTypeOf(const Ref<NetObject>& piece) { return piece->GetPropInt("WeaponType"); }
inline int64_t LentUntil(const Ref<NetObject>& piece) { return piece->GetPropLong("EnableTime"); }  // 0: it is his own
