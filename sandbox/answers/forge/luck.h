#pragma once

namespace sandbox {
class Player;

// What may fail, and what comes as it likes. The word "fortune" decides the next one beforehand.
bool Succeeds(Player& player, double rate);
int Roll(int from, int to);  // both may come

}  // namespace sandbox
