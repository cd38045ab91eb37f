#pragma once
#include <random>

// Random numbers. The same seed gives the same numbers on every machine.
class Random {
 public:
  explicit Random(uint32_t seed) : engine_(seed) {}
  int Int(int low, int high);  // from `low` to below `high`; `low` if there is nothing between

  // The game's only random source. Main thread.
  static Random& Game();

 private:
  std::mt19937 engine_;
};
