#pragma once  // To take a price, give rewards: Pay(p, {{Silver, 200}}), Give(p, {{20210001, 5}}); to show them to the player, too: Reward
#include <functional>
#include <string>

#include "tables/things.h"

namespace sandbox {

class Player;
class View;

// Things, currencies, and how many of each.
//
//   if (!Pay(p, {{Silver, 200}, {20210001, 2}})) return p.Error(NotPossibleNow);
//   Give(p, {{20210012, 1}});
using Amounts = Things;
using enum CapitalType;

// Each thing lies in the container of its kind, from where prices are taken, too.
bool CanPay(Player& player, const Amounts& price);  // never what is below 0
// false when something is lacking: then nothing is taken
[[nodiscard]] bool Pay(Player& player, const Amounts& price);
// The same for what somebody else gets, or what comes back: nobody has spent it.
[[nodiscard]] bool HandOver(Player& player, const Amounts& price);
void PayAtOnce(Player& player, const Amounts& price);  // what he is known to have; throws when he hasn't
// A text of "system_cfg", or of the older "GlobalCfg". Throws when there is none, so nothing is free by mistake.
std::string PriceNamed(std::string_view domain, std::string_view key);
void TakePlainest(View& bag, int thing, int count);  // of several the ones on which least was spent
ThingCount GoldFor(const Player& player, int64_t price);  // bound gold where he has enough of it, or else gold
void Give(Player& player, const Amounts& things);  // what the bag has no room for waits beside it
bool HasRoomForSome(Player& player, const Amounts& things);  // there or beside it
Amounts Collect(Player& player, const std::function<void()>& step);  // what that would give him, for a letter
void Reward(Player& player, const Amounts& things);  // the same, and he sees them fly into his bag

}  // namespace sandbox
