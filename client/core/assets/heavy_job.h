#pragma once
#include "platform/device/wall_clock.h"

// Expensive steps, such as copying a model or taking in a clip, take turns: together they may use 4 ms
// of a frame, and one may always run. Who has one asks CanDo, waits for a later frame when the time is
// used up, and holds a HeavyJob for as long as the step runs.
//
//   while (!HeavyJob::CanDo()) co_await NextFrame();
//   HeavyJob job;  // in a scope without a pause
class HeavyJob {
 public:
  HeavyJob() { ++depth_; }
  ~HeavyJob();
  HeavyJob(const HeavyJob&) = delete;

  static bool CanDo();
  static bool CanDo(float distance);  // among many that wait, the nearest go first

 private:
  static inline int depth_ = 0;  // one inside another is part of it
  Stopwatch time_;
};
