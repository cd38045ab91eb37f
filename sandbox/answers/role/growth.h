#pragma once
#include <string>

#include "sandbox/world/prices.h"

namespace sandbox {
class Player;

// What the ways in which a player grows have in common.

Amounts CostOf(int consume);                   // of a row of "common_consume"; throws where there is none
Amounts AmountsOf(std::string_view things);    // "1001,2;1002,5"

// What the player has grown by besides what he wears: points, grade, titles, meridians, trained skills, styles that he has
// learned, stages of his profession. It is in his strength and in his power. Whoever changes any of it calls Grow.
void Grow(Player& player);
int64_t PowerOfGrowth(Player& player);

std::string SystemValue(std::string_view domain, std::string_view key);  // of "system_cfg"

}  // namespace sandbox
