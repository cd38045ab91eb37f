#pragma once  // To count the monsters that players defeat, alone or with others: When(BroughtDown, ...)
#include "sandbox/world/moments.h"

namespace sandbox {

// Called for each player who is rewarded for a monster: those who have attacked it, and their team members nearby. The
// number is the player's share; 1 for a single player. Killed only knows the last attacker.
inline constinit Moment<Player&, SceneObject&, double> BroughtDown;

}  // namespace sandbox
