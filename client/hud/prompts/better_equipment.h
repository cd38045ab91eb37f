#pragma once
#include "play/state/item_prompt.h"
#include "tables/equipment.h"

// Which pieces that come into the bag are offered to the player, one prompt for each.
namespace BetterEquipment {
Row<EquipMainCfg> RowOf(const Ref<NetObject>& piece);  // none for anything else
bool IsForPlayer(const Ref<NetObject>& piece);         // of his profession, or of all
bool IsWorthALook(const Ref<NetObject>& piece);        // new as well
// How good a worn piece is with what the smithy has made of it; that of a weapon serves whichever he holds.
int GradeAsWorn(const Ref<NetObject>& worn);
bool WouldWeaken(const Ref<NetObject>& piece);  // putting it on: what he wears in its place is as good
// Adds the prompt for a piece that is better than what he wears there; it takes the place of one for a lesser piece.
void Offer(std::vector<IetmPrompt>& prompts, const Ref<NetObject>& piece);
// What he wears was lent, and gives nothing any more: he reads that, once, and has these in the bag for its place.
std::vector<Ref<NetObject>> InPlaceOfLent();
Equip_Type TypeOf(const Ref<NetObject>& piece);  // whether he may put it on as he is
}  // namespace BetterEquipment
