/*
 * Sells the fund and moves its reward rows along with the player's level. The purchase is a mark
 * in the data of the player's OpenActivities record, and Grow passes over activities without it.
 * The purchase therefore has to store the mark before it calls Grow, which then counts the levels
 * reached earlier.
 */
#include "records/activities.h"
#include "sandbox/answers/activities/activities.h"

namespace sandbox {

// A fund: players buy it once, and it pays them at certain levels.

static constexpr int fund = 9;
static constexpr const char* bought = "already buy";

// Such a row carries the price and gets no steps.
static bool IsPrice(const ActivityPart& part) { return part.Number("t") >= 1; }
static void Grow(Player& p) {
  for (ActivityPart& part : PartsOf(p, fund))
    if (!IsPrice(part) && OpenActivities::Find(p, part.Activity())->data == bought) part.Step(p.Get(prop::Level));
}

ANSWERS {
  AddActivities({.type = fund, .target = "b", .rewards = "c"});
  When(LevelReached, [](Player& p, int) { Grow(p); });
  On<BuyFund>([](Player& p, const BuyFund& wish) {
    // A copy, which is put back only after the payment has succeeded.
    OpenActivities open = *OpenActivities::Find(p, wish.activity);
    if (HasEnded(p, wish.activity)) return;
    if (open.data == bought) return p.Error(NotPossibleNow);
    for (const ActivityPart& part : PartsOfActivity(p, wish.activity)) {
      if (part.Type() != fund || !IsPrice(part)) continue;
      if (!Pay(p, {{Gold, part.Number("r", 2)}})) return p.Error(NotPossibleNow);
      open.data = bought;
      OpenActivities::Of(p).Put(open);
      Gets(p, "the fund");
      return Grow(p);
    }
  });
}

}  // namespace sandbox
