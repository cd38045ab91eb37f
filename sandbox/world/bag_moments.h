#pragma once  // To act when an item leaves a player's bag: When(ThingLeft, ...)
// To act when an item is sold or used up for good: When(ThingEnded, ...)
// To act when a player has more or fewer of an item: When(CountChanged, ...)
// To refuse to use an item that would have no effect: When(ThingTried, ...)
// See sandbox/world/moments.h for items that are used or that a player gets.
#include <string>

#include "sandbox/world/moments.h"

namespace sandbox {

// An item has left the bag, wherever it went: its config ID. Clients know already.
inline constinit Moment<Player&, int> ThingLeft;
// An item is gone for good, out of any container: sold, dismantled, paid with, made into something else. The item is
// out of its container already. Features that have put something into it give that back here.
inline constinit Moment<Player&, Item&> ThingEnded;
// The player has more or fewer of an item, in all containers together: its config ID. Not sent when an item moves
// between two containers of the player.
inline constinit Moment<Player&, int> CountChanged;
// An item is about to be used: its config ID. If using it would have no effect, set the text to the notice that says
// why. The player then keeps the item.
inline constinit Moment<Player&, int, std::string&> ThingTried;

}  // namespace sandbox
