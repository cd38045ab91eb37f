#pragma once
#include <algorithm>

#include "platform/device/wall_clock.h"

// What a question for the server's clock is sent with, and known by: the time in UTC milliseconds, or a little more
// when another one has that number.
inline int64_t TimeOfQuestion() {
  static int64_t last = 0;
  const int64_t now = WallClock::UtcMilliseconds();
  const bool isSetBack = now < last - 1000;
  return last = isSetBack ? now : std::max(now, last + 1);
}
