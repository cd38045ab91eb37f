#pragma once
#include "sandbox/world/player.h"

namespace sandbox {

// From a container where things only wait, into the bag of their kind; false when that has no room for all of it.
bool BringHome(Player& p, View& from, int slot);
void BringAllHome(Player& p, View& from);  // the same for all that lies there; he reads which bags are full
void TakeGemsOut(Player& p, Item& piece);  // they are his again

// Whether one of his tasks asks him to wear it: without it that would have no end. He reads it.
bool IsForATask(Player& p, const Item& thing);

}  // namespace sandbox
