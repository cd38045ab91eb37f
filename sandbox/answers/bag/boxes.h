#pragma once  // To roll the contents of a box, or what a monster drops: OpenBox
#include "sandbox/world/prices.h"

namespace sandbox {

// Returns what a drop of "drop_main_cfg" gives this player this time: for boxes, monsters and bosses.
Amounts OpenBox(Player& player, int drop);

}  // namespace sandbox
