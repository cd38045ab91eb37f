#pragma once  // To leave something to chance on the server, as dice, a draw or a random number do: Roll(1, 6), OneOf(prizes); to let it fail or succeed: Succeeds

#include <random>

namespace sandbox {
class Player;

// What may fail, and what comes as it likes. The word "fortune" decides the next one beforehand.
bool Succeeds(Player& player, double rate);  // 0.3: thirty times in a hundred
int Roll(int from, int to);  // both may come
// Any of a list that has some.
template <class All>
auto& OneOf(All&& all) {
  return all.at(size_t(Roll(0, int(all.size()) - 1)));
}
std::mt19937& Dice();  // of boxes: other ones with each start, but for games that share a clock

}  // namespace sandbox
