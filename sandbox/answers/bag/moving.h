#pragma once
#include "sandbox/world/player.h"

namespace sandbox {

// Moves an item from a container where it only waits into the bag for its kind. Returns false if that has no room for
// all of it.
bool BringHome(Player& p, View& from, int slot);
void BringAllHome(Player& p, View& from);  // moves all items, and tells the player which bags are full
void TakeGemsOut(Player& p, Item& piece);  // gives the player all gems of the piece

// True if a quest asks the player to wear the item, because the quest couldn't end without it. Tells the player.
bool IsForATask(Player& p, const Item& thing);

}  // namespace sandbox
