#pragma once  // To sell something to a player: PayFor(p, goods, price); to know how many of a thing are of use to him: StillOfUse(p, 20290001); to say so of a feature's things: When(ThingOffered, ...)
#include <cstdint>
#include <string>
#include <vector>

#include "base/variant.h"
#include "properties/marriage.h"
#include "sandbox/world/moments.h"
#include "sandbox/world/prices.h"

namespace sandbox {

// What teaches, opens, wakes or brings something for good is needed only until it has: pages of a style, plaques,
// letters, eggs, horns. A feature says of each such thing how many it still takes, 0 once that is done, and where: the
// function, a number of "button_control_cfg", or 0 where everybody gets. Several may take the same thing. Before one of
// them is open to a player, nobody sells it to him.
//
//   When(ThingOffered, [](Player& p, int thing, Need& need) {
//     if (thing == Basket) need.Takes(weddings, p.Get(prop::baby_step) > 0 ? 0 : 1, "basket_is_needed_once");
//   });
//
// A test finds the things of which nobody says so: tests/sandbox/needs_test.cpp.
struct Need {
  static constexpr int64_t Always = INT64_MAX / 4;  // for who takes the same thing again and again
  int64_t most = INT64_MAX;
  std::string why;  // a notice that says what he has already; "": he can never have enough of it
  std::string notYet;  // or why it would help him later at best: nobody sells it to him, and what he wins he keeps
  std::vector<Variant> about;  // what fills these texts
  Player* who = nullptr;
  int64_t now = 0;  // of `most`, what he could use today
  void Takes(int function, int64_t count, const char* notice = "needs_no_more");
};
inline constinit Moment<Player&, int, Need&> ThingOffered;
// Whoever keeps things that will come to a player adds how many: letters, bids.
inline constinit Moment<Player&, int, int64_t&> ThingAwaited;

// Without those that he has already, wherever they lie.
Need StillOfUse(Player& player, int thing);
// The same for what he pays for: he needs no second one of what is on its way to him. Prizes don't ask: a bid may fail.
Need StillToBuy(Player& player, int thing);
// Whether he may buy so many; else he reads why not.
bool HasUseFor(Player& player, int thing, int64_t count);
// The same for goods that come together: of these, what is of no use to him becomes something else, unless all is.
bool HasUseForSome(Player& player, const Amounts& goods);
// Both at once, for whatever sells: false when he has no use for the goods, or can't pay, and reads so.
[[nodiscard]] bool PayFor(Player& player, const Amounts& goods, const Amounts& price);
// A prize that is of no use to him becomes what "instead_cfg" has for it.
Amounts WithUse(Player& player, const Amounts& prizes);

}  // namespace sandbox
