#pragma once
#include "play/state/item_prompt.h"
#include "tables/equipment.h"

// Which pieces are for the player.
namespace BetterEquipment {
Row<EquipMainCfg> RowOf(const Ref<NetObject>& piece);  // none for anything else
bool IsForPlayer(const Ref<NetObject>& piece);         // of his profession, or of all
Equip_Type TypeOf(const Ref<NetObject>& piece);        // whether he may put it on as he is
}  // namespace BetterEquipment
