#pragma once  // To open a window only once the player is out of a fight: WhenAtEase(p, Offer)
#include "sandbox/world/player.h"

namespace sandbox {

// Calls `then` once the player has stood still for a moment, unhurt and in no event. If the player goes offline, it is
// called at once. Several requests before that cause one call.
void WhenAtEase(Player& p, void (*then)(Player&));
// For results of something that the player did. Calls `then` at once, unless the player is hunting, even if no monster
// attacks just now.
void AfterHunt(Player& p, void (*then)(Player&));
void NoteHunted(Player& p);  // a monster attacks the player now

}  // namespace sandbox
