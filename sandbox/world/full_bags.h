#pragma once  // To tell a player which container has no room for an item: TellFull(p, 20330012)

namespace sandbox {
class Player;

// `waits`: the item lies next to the bag now; otherwise it stays where it is.
void TellFull(Player& player, int thing, bool waits = false);
// The same, if the item still waits next to the bag when the request is done.
void TellWaiting(Player& player, int thing);

}  // namespace sandbox
