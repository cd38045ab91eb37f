#pragma once  // To take a price: Pay(p, {{Silver, 200}})
// To give rewards: Give(p, {{20210001, 5}}); to show them to the player, too: Reward
#include <functional>
#include <string>

#include "tables/things.h"

namespace sandbox {

class Player;
class View;

// Items and currencies, with the amount of each.
//
//   if (!Pay(p, {{Silver, 200}, {20210001, 2}})) return p.Error(NotPossibleNow);
//   Give(p, {{20210012, 1}});
using Amounts = Things;
using enum CapitalType;

// Items lie in the container of their kind. Prices are taken from there, too.
bool CanPay(Player& player, const Amounts& price);  // false if an amount is below 0
// Returns false and takes nothing if the player doesn't have all of it.
[[nodiscard]] bool Pay(Player& player, const Amounts& price);
// The same, but it doesn't count as spent: for money that another player gets, or that is given back.
[[nodiscard]] bool HandOver(Player& player, const Amounts& price);
// For a price that was checked before; throws if the player can't pay.
void PayAtOnce(Player& player, const Amounts& price);
// Returns a text of "system_cfg", or of the older "GlobalCfg". Throws if there is none, so that no price becomes free
// by mistake.
std::string PriceNamed(std::string_view domain, std::string_view key);
void TakePlainest(View& bag, int thing, int count);  // takes those first in which the player has invested least
// In bound gold if the player has enough of it, or else in gold.
ThingCount GoldFor(const Player& player, int64_t price);
void Give(Player& player, const Amounts& things);  // items without room in the bag wait next to it
// True if the bag or the place next to it has room for some of them.
bool HasRoomForSome(Player& player, const Amounts& things);
// Returns what `step` would give the player, to send it by letter.
Amounts Collect(Player& player, const std::function<void()>& step);
void Reward(Player& player, const Amounts& things);  // like Give, and the player sees the items fly into the bag

}  // namespace sandbox
