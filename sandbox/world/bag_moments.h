#pragma once  // To know of a thing that leaves a player's bag or ends, of how many he has, or to keep one that would be used for nothing: When(ThingLeft, ...), When(ThingEnded, ...), When(CountChanged, ...), When(ThingTried, ...); moments.h has those that are used, and those that come
#include <string>

#include "sandbox/world/moments.h"

namespace sandbox {

// Out of the bag, wherever to: its config id. Clients know already.
inline constinit Moment<Player&, int> ThingLeft;
// For good, out of any container: sold, parted, paid with, made into something else. It is gone already, and whoever has
// put something into it gives that back.
inline constinit Moment<Player&, Item&> ThingEnded;
// He has more or fewer of it than before, wherever they lie: its config id. From one of his containers into another one
// nothing has changed.
inline constinit Moment<Player&, int> CountChanged;
// Is about to be used: its config id. Whoever knows that it would be for nothing names the notice that says why; then
// it stays.
inline constinit Moment<Player&, int, std::string&> ThingTried;

}  // namespace sandbox
