/*
 * Sorts an item into one auto-pickup choice, trying the equipment table first and the general item
 * table after it.
 */
#include "tables/picked_up.h"

#include "tables/equipment.h"
#include "tables/item_kinds.h"
#include "tables/items.h"

std::optional<OFFLINE_PICKUP_ENUM> PickupKindOf(int thing) {
  using enum OFFLINE_PICKUP_ENUM;
  // A necklace ignores colour; other pieces count as blue from Color 2 upwards.
  if (auto piece = FindPiece(thing))
    return piece->EquipType == "Necklace" ? NECKLACE : piece->Color > 1 ? BLUE_EQUIP : WHITE_EQUIP;
  auto item = GameItemUtil::GetItemMainCfg(thing);
  if (!item) return std::nullopt;
  const bool isRemedy = item->Type == ItemKinds::AnyPotion || ItemKinds::IsPotion(item->Type);
  return isRemedy ? DRUG : item->Type == ItemKinds::Money ? GOLD : OTHER;
}
