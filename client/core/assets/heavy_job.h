#pragma once
#include "platform/device/wall_clock.h"

// Spreads slow steps, such as copying a model or loading a clip, over several frames. Together they may use 4 ms per
// frame, but one may always run. Wait until CanDo() returns true, and keep a HeavyJob while the step runs.
//
//   while (!HeavyJob::CanDo()) co_await NextFrame();
//   HeavyJob job;  // in a scope without a pause
class HeavyJob {
 public:
  HeavyJob() { ++depth_; }
  ~HeavyJob();
  HeavyJob(const HeavyJob&) = delete;

  static bool CanDo();
  static bool CanDo(float distance);  // if many jobs wait, the nearest come first

 private:
  static inline int depth_ = 0;  // a job inside another one isn't measured separately
  Stopwatch time_;
};
