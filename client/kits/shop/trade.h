#pragma once  // To know whether a thing of the bag may be put on the market between players: CanPutOnSell
#include "tables/equipment.h"
#include "things/worn_things.h"

// Only what others can use as it is: no piece with a gem, a washing or a set of its owner's.
inline bool CanPutOnSell(const Ref<NetObject>& thing) {
  return thing->GetPropInt("CanTrade") != 0 && (!FindPiece(thing->ConfigID()) || GameItemUtil::CanEquipEat(thing));
}
