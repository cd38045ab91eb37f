#pragma once  // To know the ranks of the arena: ArenaPlaces, PlaceInArena
#include "sandbox/world/player.h"

namespace sandbox {

std::vector<Ref<Player>> ArenaPlaces(World& world);  // by rank, the best first
int PlaceInArena(const Player& who);                 // the rank, from 1 on; 0 if the player has never fought there

}  // namespace sandbox
