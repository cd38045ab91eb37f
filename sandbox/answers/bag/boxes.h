#pragma once  // To roll what is in a box or a drop of the tables: OpenBox
#include "sandbox/world/prices.h"

namespace sandbox {

// What a drop of "drop_main_cfg" gives this time, to this player: for boxes, monsters and bosses.
Amounts OpenBox(Player& player, int drop);

}  // namespace sandbox
