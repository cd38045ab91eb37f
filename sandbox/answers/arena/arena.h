#pragma once  // To know who stands where in the arena: ArenaPlaces, PlaceInArena
#include "sandbox/world/player.h"

namespace sandbox {

std::vector<Ref<Player>> ArenaPlaces(World& world);  // the first one leads
int PlaceInArena(const Player& who);                 // from 1 on; 0: he has never fought there

}  // namespace sandbox
