#pragma once
#include <vector>

// Slots of the player's equipment bag with pieces that may be sold by themselves: those of other professions, and
// those that are no better than what he wears.
std::vector<int> SlotsToSell();
