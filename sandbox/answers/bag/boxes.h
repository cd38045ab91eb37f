#pragma once
#include "sandbox/world/prices.h"

namespace sandbox {

// What a drop of "drop_main_cfg" gives this time, to this player: for boxes, monsters and bosses.
Amounts OpenBox(Player& player, int drop);

}  // namespace sandbox
