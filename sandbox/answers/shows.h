#pragma once  // To leave a player alone while he watches a film: Watches(p)
#include "sandbox/world/player.h"

namespace sandbox {

// Clients show films by themselves, and don't tell when they are over: nobody hurts him until he moves or strikes,
// half a minute at most.
void Watches(Player& player);

}  // namespace sandbox
