#pragma once
#include <chrono>
#include <cstdint>
#include <functional>

// The date and time of the world outside; for the time of the game see base/clock.h. Any thread.
class WallClock {
 public:
  static int64_t UtcMilliseconds();  // since 1970
  static int64_t UtcTicks();         // 100 ns each, since the first day of the year 1
  static int64_t LocalTicks();       // the same for the time that the player's clock shows
  static int OffsetSeconds();        // what local time is ahead of UTC now, summer time included
  static int64_t EvenMilliseconds();  // UTC at first, then on evenly, whoever sets the clock; sleep counts

  // For tests: another source of UTC milliseconds, and the offset with it. None: the real clock.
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
