#pragma once
#include "play/state/item_prompt.h"
#include "tables/equipment.h"

// Tells which pieces the player can use, and which are better than the worn ones.
namespace BetterEquipment {
Row<EquipMainCfg> RowOf(const Ref<NetObject>& piece);  // none if it isn't equipment
bool IsForPlayer(const Ref<NetObject>& piece);         // of the player's profession, or for all professions
Equip_Type ButtonFor(const Ref<NetObject>& piece);     // Wear if the player may put it on now, otherwise See
// The worn piece that it would replace; a weapon replaces one of its own kind.
Ref<NetObject> WornLike(const Ref<NetObject>& piece);
bool IsBetter(const Ref<NetObject>& piece);            // better than the worn piece, or nothing is worn there
bool IsSpare(const Ref<NetObject>& piece);             // the worn piece is as good, and lasts
bool IsComparable(const Ref<NetObject>& piece);        // its grade is known, or nothing is worn there
}  // namespace BetterEquipment
