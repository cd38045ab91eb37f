#pragma once  // To let activities ask for something that players do: a Condition, and Count(p, Condition::Sold)
#include "sandbox/answers/activities/activities.h"

namespace sandbox {

// What the rows of template 7 ask for. Their "b" begins with one of these and how much of it: "5,30" are thirty
// beasts. In an activity with parts it begins with the part: "33,1,12,4,2" asks, in part 33, for one worn piece, at
// place 4, of quality 2.
// A row with an "f" waits until the row of that number is done.
// What is not said here to be reached counts from the activity's opening on. The tasks of festivals, template 17, have
// it in their "c"; there only what is counted will do.
enum class Condition {
  Days = 1,     // on which he has come
  Level,        // reached
  Sold,         // things
  Tasks,        // handed in
  Beasts,       // felled
  Victories,    // in events
  Silver,       // spent
  Gold,         // spent
  Power,        // reached
  Bought,       // things, in shops
  Claimed = 11, // rows of the same activity that ask for something else; "34,5,11,33": of its part 33
  Worn = 12,    // at a place, or 0 for any, of a quality or better
  Souls = 13,   // worn
  Fish = 14,    // landed
  Paid = 20,    // in a day, with real money
  Friends = 26, // won
};
void Count(Player& player, Condition what, int64_t by = 1);
// For whoever else counts what players do.
inline constinit Moment<Player&, Condition, int64_t> Counted;

}  // namespace sandbox
