#pragma once  // To sell something to a player: PayFor(p, goods, price)
// To know how many of an item a player can use: StillOfUse(p, 20290001)
// To say how many of a feature's items are of use: When(ThingOffered, ...)
#include <cstdint>
#include <string>
#include <vector>

#include "base/variant.h"
#include "properties/marriage.h"
#include "sandbox/world/moments.h"
#include "sandbox/world/prices.h"

namespace sandbox {

// Some items unlock something for good: pages of a style, plaques, letters, eggs, horns. Players need them only until
// it is unlocked. For each such item, its feature says how many a player can still use, and for which function. That is
// an ID of "button_control_cfg", or 0 for one that everybody has. Several features may use the same item. Shops sell it
// once one of these functions is open to the player.
//
//   When(ThingOffered, [](Player& p, int thing, Need& need) {
//     if (thing == Basket) need.Takes(weddings, p.Get(prop::baby_step) > 0 ? 0 : 1, "basket_is_needed_once");
//   });
//
// tests/sandbox/needs_test.cpp finds items that no feature speaks for.
struct Need {
  static constexpr int64_t Always = INT64_MAX / 4;  // for items that can be used again and again
  int64_t most = INT64_MAX;
  std::string why;  // the notice that says why no more are needed; "" if there is no limit
  // The notice that says why the item helps only later: it isn't sold, but the player keeps those that were won.
  std::string notYet;
  std::vector<Variant> about;  // values for these notices
  Player* who = nullptr;
  int64_t now = 0;  // how many of `most` the player can use today
  void Takes(int function, int64_t count, const char* notice = "needs_no_more");
};
inline constinit Moment<Player&, int, Need&> ThingOffered;
// Items are on their way to a player, as by letter or by a bid. Features that keep them add the amount.
inline constinit Moment<Player&, int, int64_t&> ThingAwaited;

// How many more the player can use, besides those in all containers.
Need StillOfUse(Player& player, int thing);
// The same for a purchase: items that are on their way count as owned. Don't ask it for prizes, because a bid may fail.
Need StillToBuy(Player& player, int thing);
// Returns whether the player may buy `count`. If not, tells the player why.
bool HasUseFor(Player& player, int thing, int64_t count);
// The same for a bundle. It may be sold if any part is of use; WithUse replaces the others.
bool HasUseForSome(Player& player, const Amounts& goods);
// Checks the need and takes the price. If either fails, tells the player and returns false.
[[nodiscard]] bool PayFor(Player& player, const Amounts& goods, const Amounts& price);
// Replaces prizes that the player can't use by those in "instead_cfg".
Amounts WithUse(Player& player, const Amounts& prizes);

}  // namespace sandbox
