#pragma once
#include "play/state/item_prompt.h"
#include "tables/equipment.h"

// Which pieces of the bag are offered to the player, one prompt for each.
namespace BetterEquipment {
Row<EquipMainCfg> RowOf(const Ref<NetObject>& piece);  // none for anything else
bool IsForPlayer(const Ref<NetObject>& piece);         // of his profession, or of all
// How good a worn piece is with what the smithy has made of it; that of a weapon serves whichever he holds.
int GradeAsWorn(const Ref<NetObject>& worn);
bool WouldWeaken(const Ref<NetObject>& piece);  // putting it on: what he wears in its place is as good
// Adds a prompt for each piece that is better than what he wears there, unless he knows it; it takes the place of one
// for a lesser piece. So it doesn't matter since when it lies there: he has found it, reached its level, started the
// game again, or what he wore was lent, and gives nothing any more; he reads that, once.
void LookThroughBag(std::vector<IetmPrompt>& prompts);
// He has got rid of what he had taken off: what he has left for that place counts as new.
void OfferRestFor(const Ref<NetObject>& gone);
Equip_Type TypeOf(const Ref<NetObject>& piece);  // whether he may put it on as he is
}  // namespace BetterEquipment
