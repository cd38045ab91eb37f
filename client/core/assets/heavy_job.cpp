#include "core/assets/heavy_job.h"

#include <algorithm>
#include <limits>
#include <utility>
#include <vector>

#include "base/clock.h"
#include "platform/device/frame_time.h"

static constexpr double kShare = 0.004;  // seconds per frame

namespace {
struct Turns {
  int frame = -1;
  double used = 0;  // seconds used in this frame
  size_t granted = 0;
  std::vector<float> waiting;  // the distances of jobs that had to wait
  float reach = std::numeric_limits<float>::infinity();  // jobs farther away than this must wait in this frame

  // Gives turns to as many waiting jobs as would have fitted into the last frame, the nearest first.
  void Begin() {
    if (std::exchange(frame, FrameClock::Frame()) == FrameClock::Frame()) return;
    const size_t fitting = 1 + size_t(double(granted) * kShare / std::max(used, kShare / 8));
    reach = std::numeric_limits<float>::infinity();
    if (fitting < waiting.size()) {
      std::ranges::nth_element(waiting, waiting.begin() + long(fitting) - 1);
      reach = waiting[fitting - 1];
    }
    used = 0;
    granted = 0;
    waiting.clear();
  }
} turns;
}  // namespace

HeavyJob::~HeavyJob() {
  turns.Begin();
  if (--depth_ == 0 && !FrameTime::stands) turns.used += time_.Seconds();
}

bool HeavyJob::CanDo() {
  turns.Begin();
  return turns.used < kShare;
}
bool HeavyJob::CanDo(float distance) {
  if (CanDo() && distance <= turns.reach) {
    ++turns.granted;
    return true;
  }
  turns.waiting.push_back(distance);
  return false;
}
