#pragma once
#include <random>

// Random numbers. The same seed gives the same numbers on every machine.
class Random {
 public:
  explicit Random(uint32_t seed) : engine_(seed) {}
  int Int(int low, int high);         // from low to below high; low when there is nothing between
  float Float(float low, float high); // both ends included
  float Float() { return Float(0, 1); }

  // The one source of the game's chances, on the main thread. A test seeds it to repeat a run.
  static Random& Game();
  void Seed(uint32_t seed) { engine_.seed(seed); }

 private:
  std::mt19937 engine_;
};
