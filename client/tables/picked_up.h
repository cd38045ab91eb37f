#pragma once  // To know under which choice of auto-pickup an item falls: PickupKindOf(20210001)
#include <optional>

// The kinds of items that a player can choose for auto-pickup, see PickUpChoices.
enum class OFFLINE_PICKUP_ENUM : int { WHITE_EQUIP = 0, BLUE_EQUIP = 1, DRUG = 3, NECKLACE = 4, GOLD = 5, OTHER = 6 };

std::optional<OFFLINE_PICKUP_ENUM> PickupKindOf(int thing);  // none if no table has the item
