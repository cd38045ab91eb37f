#pragma once  // To know as what kind of thing players let something be picked up by itself: PickupKindOf(20210001)
#include <optional>

// What a player lets himself pick up by himself, see PickUpChoices.
enum class OFFLINE_PICKUP_ENUM : int { WHITE_EQUIP = 0, BLUE_EQUIP = 1, DRUG = 3, NECKLACE = 4, GOLD = 5, OTHER = 6 };

std::optional<OFFLINE_PICKUP_ENUM> PickupKindOf(int thing);  // none for what no table has
