#pragma once
#include <vector>

#include "sandbox/answers/role/gains.h"

namespace sandbox {
class Player;

void BringAlly(Player& player);           // who fights with him, to his side
void Teach(Player& player, int skill);    // to his allies: as they know it, or the first level of a new one
void Ride(Player& player, bool rides);    // as fast as his mount goes

}  // namespace sandbox
