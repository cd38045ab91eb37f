#pragma once  // To know how many of a thing are of use to a player, before it is sold or given to him: StillOfUse(p, 20290001); to say so of a feature's things: When(ThingOffered, ...)
#include <cstdint>
#include <string>

#include "sandbox/world/moments.h"
#include "sandbox/world/prices.h"

namespace sandbox {

// What teaches, opens or brings something for good is needed once: pages of a style, plaques, letters, papers, baskets.
//
//   When(ThingOffered, [](Player& p, int thing, Need& need) {
//     if (thing == Basket) need.AtMost(p.Int("baby_step") > 0 ? 0 : 1, "child_is_here");
//   });
struct Need {
  int64_t most = INT64_MAX;
  std::string why;  // a notice that says what he has already
  void AtMost(int64_t count, const char* notice) {
    if (count >= most) return;
    most = count;
    why = notice;
  }
};
inline constinit Moment<Player&, int, Need&> ThingOffered;

// Without those that he has in his bags; `why` is empty where he can never have enough of it.
Need StillOfUse(Player& player, int thing);
// Whether he may buy so many; else he reads why not.
bool HasUseFor(Player& player, int thing, int64_t count);
// A prize that is of no use to him becomes what "system_cfg" has for it under "Instead".
Amounts WithUse(Player& player, const Amounts& prizes);

}  // namespace sandbox
