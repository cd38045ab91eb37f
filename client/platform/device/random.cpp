#include "platform/device/random.h"

#include "platform/device/frame_time.h"

// The distributions of the standard library differ between its implementations. These don't.
int Random::Int(int low, int high) {
  if (high <= low) return low;
  uint64_t range = uint64_t(int64_t(high) - low);
  return int(low + int64_t(engine_() * range >> 32));
}

Random& Random::Game() {
  static Random random(FrameTime::NewSeed());
  return random;
}

uint32_t FrameTime::NewSeed() { return stands ? 7 : std::random_device{}(); }
