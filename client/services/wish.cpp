/*
 * Numbers the player's wishes, so that a newer tap makes the older ones void.
 */
#include "services/wish.h"

#include <utility>

#include "platform/widgets/tap_under_way.h"

static int ofTap = 0;  // the latest wish

Wish Wish::Begin() {
  const int tap = TapUnderWay();
  if (tap != 0 && std::exchange(ofTap, tap) != tap) ++latest_;
  return Latest();
}
Wish Wish::Latest() {
  Wish wish;
  wish.number_ = latest_;
  return wish;
}

// Marks this tap as counted, so Begin won't raise the number for it.
void Wish::GoOn() const { if (StillMeant()) ofTap = TapUnderWay(); }
