#pragma once  // To act when a player uses a marked place of an event: When(SpringRaised, ...)
#include "sandbox/world/moments.h"

class RuleCfg;

namespace sandbox {
// For places with a "param", where clients show a button. Passes the node that marks the place.
inline constinit Moment<Player&, const RuleCfg&> SpringRaised;
}  // namespace sandbox
