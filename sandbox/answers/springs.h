#pragma once  // To do something when a player has worked at a place that an event marks: When(SpringRaised, ...)
#include "sandbox/world/moments.h"

class RuleCfg;

namespace sandbox {
// At a place with a "param", for which the player has a button: the node that marks it.
inline constinit Moment<Player&, const RuleCfg&> SpringRaised;
}  // namespace sandbox
