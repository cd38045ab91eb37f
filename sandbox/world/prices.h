#pragma once  // To take a price, give rewards: Pay(p, {{-3, 200}}), Give(p, {{20210001, 5}}); to show them to the player, too: Reward
#include <cstdint>
#include <string>
#include <utility>
#include <vector>

namespace sandbox {

class Player;

// Things and how many of each, by their config ids. Below 0 it is a currency: -1 is the first of "capital_cfg".
//
//   if (!Pay(p, {{-3, 200}, {20210001, 2}})) return p.Error(NotPossibleNow);
//   Give(p, {{20210012, 1}});
struct Amounts : std::vector<std::pair<int, int64_t>> {
  using vector::vector;
  Amounts(const std::vector<std::pair<int, int>>& counts) : vector(counts.begin(), counts.end()) {}  // as tables have them
};

// Each thing lies in the container of its kind, from where prices are taken, too.
bool CanPay(Player& player, const Amounts& price);  // never what is below 0
bool Pay(Player& player, const Amounts& price);     // false when something is lacking: then nothing is taken
bool PayGold(Player& player, int64_t price);  // bound gold where there is enough of it, or else gold
void Give(Player& player, const Amounts& things);  // what the bag has no room for waits beside it
void Reward(Player& player, const Amounts& things);  // the same, and he sees them fly into his bag
std::string TextOf(const Amounts& things);  // "20210001,5;20210041,1"

}  // namespace sandbox
