#pragma once  // To say which of a player's bags has no room for a thing: TellFull(p, 20330012)

namespace sandbox {
class Player;

void TellFull(Player& player, int thing, bool waits = false);  // beside it, or else it stays where it is
void TellWaiting(Player& player, int thing);  // the same of what still lies beside it once all this has happened

}  // namespace sandbox
