#pragma once  // To have a window that nobody has opened wait until the player rests, and no beast hunts him: WhenAtEase(p, Offer)
#include "sandbox/world/player.h"

namespace sandbox {

// As soon as he has stood somewhere for a moment, unhurt and in no event; for who has gone meanwhile, at once. It comes
// once, however often it is asked for until then.
void WhenAtEase(Player& p, void (*then)(Player&));
// For what comes of something that he does: at once, unless he is on a hunt, maybe just between two beasts.
void AfterHunt(Player& p, void (*then)(Player&));
void NoteHunted(Player& p);  // now

}  // namespace sandbox
