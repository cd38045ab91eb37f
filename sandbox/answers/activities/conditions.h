#pragma once  // To let activities ask for something that players do: a Condition, and Count(p, Condition::Sold)
#include "sandbox/answers/activities/activities.h"

namespace sandbox {

// What the rows of template 7 ask for. Column "b" begins with the condition and the amount: "5,30" are thirty monsters.
// In an activity with parts, the part comes first: "33,1,12,4,2" asks, in part 33, for one worn piece, at place 4, of
// quality 2. A row with an "f" waits until the row of that number is done.
// Conditions marked as "reached" or "worn" look at the player's state. All others count from the opening of the
// activity on. The quests of festivals, template 17, have their condition in column "c"; they can only use counted
// ones.
enum class Condition {
  Days = 1,  // with a login
  Level,  // reached
  Sold,  // items
  Tasks,  // quests that were handed in
  Beasts,  // defeated monsters
  Victories,  // won events
  Silver,  // spent
  Gold,  // spent
  Power,  // reached
  Bought,  // items, in shops
  Claimed = 11,  // rows of the same activity with other conditions; "34,5,11,33": five rows of its part 33
  Worn = 12,  // at a place, or 0 for any, of at least that quality
  Souls = 13,  // worn souls
  Fish = 14,  // caught fish
  Paid = 20,  // in a day, with real money
  Friends = 26,  // new friends
};
void Count(Player& player, Condition what, int64_t by = 1);
// For other features that count what players do.
inline constinit Moment<Player&, Condition, int64_t> Counted;

}  // namespace sandbox
