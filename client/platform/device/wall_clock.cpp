/*
 * Tells the time from the system's clocks, unless SetSource has put a function in their place. The
 * getters share that source and check it under its lock; UtcMilliseconds and LocalTicks do so
 * through UtcTicks.
 */
#include "platform/device/wall_clock.h"

#include <ctime>
#include <mutex>

namespace {
constexpr int64_t ticksUntil1970 = 621355968000000000;

struct Source {
  std::mutex lock;
  std::function<int64_t()> utc;
  int offset = 0;
};
Source& Given() {
  static Source& source = *new Source;
  return source;
}
}  // namespace

void WallClock::SetSource(std::function<int64_t()> utcMilliseconds, int offsetSeconds) {
  std::scoped_lock hold(Given().lock);
  Given().utc = std::move(utcMilliseconds);
  Given().offset = offsetSeconds;
}

int64_t WallClock::UtcTicks() {
  {
    std::scoped_lock hold(Given().lock);
    // A millisecond has 10000 ticks. The source runs while the lock is held, so it must not call
    // WallClock itself.
    if (Given().utc) return ticksUntil1970 + Given().utc() * 10000;
  }
  using Ticks = std::chrono::duration<int64_t, std::ratio<1, 10000000>>;
  return ticksUntil1970 +
      std::chrono::duration_cast<Ticks>(std::chrono::system_clock::now().time_since_epoch()).count();
}

int64_t WallClock::UtcMilliseconds() { return (UtcTicks() - ticksUntil1970) / 10000; }

int64_t WallClock::EvenMilliseconds() {
  {
    std::scoped_lock hold(Given().lock);
    if (Given().utc) return Given().utc();
  }
  auto running = [] {
    timespec time{};
    clock_gettime(CLOCK_BOOTTIME, &time);
    return time.tv_sec * int64_t(1000) + time.tv_nsec / 1'000'000;
  };
  // Set once, at the first call without a source: with UTC at 5000 and 2000 ms of running time, it
  // is 3000. UtcMilliseconds takes the lock, so the block above must have released it.
  static const int64_t start = UtcMilliseconds() - running();
  return start + running();
}

int WallClock::OffsetSeconds() {
  {
    std::scoped_lock hold(Given().lock);
    if (Given().utc) return Given().offset;
  }
  time_t now = time(nullptr);
  tm local;
  return localtime_r(&now, &local) ? int(local.tm_gmtoff) : 0;
}

int64_t WallClock::LocalTicks() { return UtcTicks() + OffsetSeconds() * int64_t(10000000); }
