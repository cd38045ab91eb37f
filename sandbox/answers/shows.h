#pragma once  // To protect a player who watches a film: Watches(p)
#include "sandbox/world/player.h"

namespace sandbox {

// The player can't be attacked until moving or fighting, for at most half a minute. Clients don't report when a film is
// over.
void Watches(Player& player);

}  // namespace sandbox
