#pragma once  // To know whether an item of the bag can be sold on the players' market: CanPutOnSell
#include "tables/equipment.h"
#include "things/worn_things.h"

// Returns true unless the item has been customized: gear with gems, rerolls or a suit can't be sold.
inline bool CanPutOnSell(const Ref<NetObject>& thing) {
  return thing->GetPropInt("CanTrade") != 0 && (!FindPiece(thing->ConfigID()) || GameItemUtil::CanEquipEat(thing));
}
