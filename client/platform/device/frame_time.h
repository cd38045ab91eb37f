#pragma once
#include <cstdint>

// For games that share a clock with their server, see SharedClock: no time passes within a frame, so what may take so
// many milliseconds of one ends within it, and every run has the same chances. Set at the start.
struct FrameTime {
  static inline bool stands = false;
  static void AwaitWorkers();   // until no pool of workers has anything to do
  static uint32_t NewSeed();    // for a source of chances; the same in each run while time stands
};
