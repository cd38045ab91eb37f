#pragma once
#include <cstdint>

// For games that share a clock with their server, see SharedClock. When `stands` is set, no time passes within a
// frame. Work with a time limit per frame then always finishes in that frame, and each run gets the same random
// numbers. Set at the start.
struct FrameTime {
  static inline bool stands = false;
  static void AwaitWorkers();  // waits until no worker pool has work left
  static uint32_t NewSeed();   // a seed for random numbers; the same in each run if `stands` is set
};
