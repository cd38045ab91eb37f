#pragma once  // To act when a player's profession has risen by a level: When(CallingReached, ...)
#include "sandbox/world/moments.h"

namespace sandbox {

inline constinit Moment<Player&> CallingReached;  // the player's "TransferProfessionLevel" has changed

}  // namespace sandbox
