#pragma once  // To let something fail or succeed, as the word "fortune" may have decided: Succeeds

#include <random>

namespace sandbox {
class Player;

// What may fail, and what comes as it likes. The word "fortune" decides the next one beforehand.
bool Succeeds(Player& player, double rate);
int Roll(int from, int to);  // both may come
std::mt19937& Dice();        // of boxes: other ones with each start, but for games that share a clock

}  // namespace sandbox
