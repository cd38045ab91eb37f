#pragma once
#include <vector>

#include "tables/property_texts.h"

namespace sandbox {
class Item;
class Player;

// What makes mounts, pets and allies strong is in the player's own strength too. Whoever changes any of it calls Grow.
std::vector<PropInfo> GainsOfCompanions(Player& player);

// What one of them gives now, as its record "AddPropRec" says: in the order of the list, each under its property's key.
void SetGains(Item& companion, const std::vector<PropInfo>& gains);
std::vector<PropInfo> Unpack(const std::vector<int64_t>& packed);

void BringAlly(Player& player);           // who fights with him, to his side
void Teach(Player& player, int skill);    // to his allies: as they know it, or the first level of a new one
void Ride(Player& player, bool rides);    // as fast as his mount goes

}  // namespace sandbox
