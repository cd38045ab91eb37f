#pragma once
#include <vector>

#include "net/net_object.h"

// Pieces in the player's bag that may be sold by themselves, if he wants that: those of other professions, and those
// that are no better than what he wears. None that he has put something into.
std::vector<Ref<NetObject>> ThingsToSell();
