#pragma once
#include <chrono>
#include <cstdint>
#include <functional>

// The real date and time. For game time, see base/clock.h. Any thread.
class WallClock {
 public:
  static int64_t UtcMilliseconds();  // since 1970
  static int64_t UtcTicks();         // units of 100 ns since 1 January of the year 1
  static int64_t LocalTicks();       // the same in the player's local time
  static int OffsetSeconds();        // local time minus UTC, with daylight saving time
  // Starts at UTC, then runs steadily even if the clock is changed; counts time asleep.
  static int64_t EvenMilliseconds();

  // For tests: replaces the source of UTC milliseconds and the offset. None: the real clock.
  static void SetSource(std::function<int64_t()> utcMilliseconds, int offsetSeconds = 0);
};

class Stopwatch {
 public:
  void Restart() { start_ = std::chrono::steady_clock::now(); }
  double Seconds() const { return std::chrono::duration<double>(std::chrono::steady_clock::now() - start_).count(); }
  int64_t Milliseconds() const { return int64_t(Seconds() * 1000); }

 private:
  std::chrono::steady_clock::time_point start_ = std::chrono::steady_clock::now();
};
