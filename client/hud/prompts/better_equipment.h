#pragma once
#include "play/state/item_prompt.h"
#include "tables/equipment.h"

// Which pieces are for the player, and which of them are better than what he wears.
namespace BetterEquipment {
Row<EquipMainCfg> RowOf(const Ref<NetObject>& piece);  // none for anything else
bool IsForPlayer(const Ref<NetObject>& piece);         // of his profession, or of all
Equip_Type TypeOf(const Ref<NetObject>& piece);        // whether he may put it on as he is
Ref<NetObject> WornLike(const Ref<NetObject>& piece);  // in its place; for a weapon that of its kind
bool IsBetter(const Ref<NetObject>& piece);            // than that, or nothing is worn there
bool IsWeighed(const Ref<NetObject>& piece);  // the server has told how good it is, or nothing is worn there
}  // namespace BetterEquipment
