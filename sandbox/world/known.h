#pragma once
#include "sandbox/world/player.h"
#include "sandbox/world/world.h"

namespace sandbox {

struct RoundTrip {
  using EndsWithServer = void;
  int64_t milliseconds = 0;
};  // of a player's line, as it was last

// By RealNow. What has happened later was on its way to the player's client when that said what is answered now.
inline int64_t KnownUntil(Player& player) { return player.world.KnownUntil() - player.State<RoundTrip>().milliseconds; }

}  // namespace sandbox
