#pragma once
#include <random>

// Random numbers. The same seed gives the same numbers on every machine.
class Random {
 public:
  explicit Random(uint32_t seed) : engine_(seed) {}
  int Int(int low, int high);         // from low to below high; low when there is nothing between

  // The one source of the game's chances, on the main thread.
  static Random& Game();

 private:
  std::mt19937 engine_;
};
