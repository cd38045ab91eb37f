#pragma once  // To do something when a player has risen in his calling: When(CallingReached, ...)
#include "sandbox/world/moments.h"

namespace sandbox {

inline constinit Moment<Player&> CallingReached;  // his "TransferProfessionLevel"

}  // namespace sandbox
