#pragma once
#include "play/state/item_prompt.h"
#include "tables/equipment.h"

// Which pieces would make the player stronger.
namespace BetterEquipment {
Row<EquipMainCfg> RowOf(const Ref<NetObject>& piece);  // none for anything else
bool IsForPlayer(const Ref<NetObject>& piece);         // of his profession, or of all
// How good a worn piece is with what the smithy has made of it; that of a weapon serves whichever he holds.
int GradeAsWorn(const Ref<NetObject>& worn);
bool WouldWeaken(const Ref<NetObject>& piece);   // putting it on: what he wears in its place is as good
Equip_Type TypeOf(const Ref<NetObject>& piece);  // whether he may put it on as he is
}  // namespace BetterEquipment
