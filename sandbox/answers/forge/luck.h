#pragma once  // To roll dice, draw a prize or get a random number on the server: Roll(1, 6), OneOf(prizes)
// To let something fail or succeed by chance: Succeeds

#include <random>

namespace sandbox {
class Player;

// The server command "fortune" decides the next attempt.
bool Succeeds(Player& player, double rate);  // `rate` 0.3: thirty times in a hundred
int Roll(int from, int to);  // both limits are possible
// Returns a random entry. The list must not be empty.
template <class All>
auto& OneOf(All&& all) {
  return all.at(size_t(Roll(0, int(all.size()) - 1)));
}
std::mt19937& BoxRandom();  // random numbers for boxes; different at each start, except in games that share a clock

}  // namespace sandbox
