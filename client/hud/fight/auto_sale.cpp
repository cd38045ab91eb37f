/*
 * Collects the pieces of the equipment bag that pass all sale checks, or nothing unless the
 * player's OffLineAutoSell is 1.
 */
#include "hud/fight/auto_sale.h"

#include "net/net_object_manager.h"
#include "tables/equipment.h"
#include "things/equip_check.h"
#include "things/marks.h"

std::vector<Ref<NetObject>> ThingsToSell() {
  Ref<NetView> bag = NetObjectManager::GetView(VIEW_ID_EQUIP_BAG);
  std::vector<Ref<NetObject>> things;
  if (!bag || !MainPlayer() || MainPlayer()->GetPropInt("OffLineAutoSell") != 1) return things;
  bag->EnumerateOcuppied([&](int, const Ref<NetObject>& thing) {
    auto row = FindPiece(thing->ConfigID());
    // A piece without a table row, or whose row forbids automatic sale, is kept.
    if (row && row->CanAutomaticSell != 0 && !WouldBeMissed(thing) && EquipCheck::IsNoBetter(thing))
      things.push_back(thing);
    return true;
  });
  return things;
}
