/*
 * Measures real time for a timer that sits on its own node. CreateTimer makes the node, Run starts
 * the count, and OnUpdate derives the elapsed time from the clock, less the pauses. At the end it
 * either starts over or destroys the node.
 */
#include "core/timers/object_timer.h"

#include "base/clock.h"

REGISTER(ObjectTimer);

Ref<ObjectTimer> ObjectTimer::CreateTimer(std::string timerName) {
  return Scene::Add(std::move(timerName))->Add<ObjectTimer>();
}

void ObjectTimer::Run(
    float duration, float total, TimerFinish onFinish, TimerRunning onRunning, bool repeate, Ref<QuickVarList> args) {
  finishTarget_ = onFinish.Target();
  runningTarget_ = onRunning.Target();
  onFinish_ = std::move(onFinish);
  onRunning_ = std::move(onRunning);
  args_ = args ? std::move(args) : New<QuickVarList>();
  duration_ = duration;
  total_ = total;
  repeate_ = repeate;
  start_ = FrameClock::RealNow();
  nextTick_ = elapsed_ + duration;
  isRun_ = true;
}

bool ObjectTimer::IsOver() const {
  if (isFinish_) LogWarning("time is finish!!!");
  return isFinish_;
}
void ObjectTimer::Pause() {
  if (IsOver()) return;
  isRun_ = false;
  pausedAt_ = FrameClock::RealNow();
}
void ObjectTimer::Connitue() {
  if (IsOver() || isRun_) return;
  // Started at 100, paused at 103 and continued at 110, the timer has 7 seconds of pause; at 112
  // its elapsed time is 5.
  paused_ += FrameClock::RealNow() - pausedAt_;
  isRun_ = true;
}
void ObjectTimer::ReStart() {
  start_ = FrameClock::RealNow();
  paused_ = elapsed_ = 0;
  nextTick_ = duration_;
}

void ObjectTimer::OnUpdate() {
  if (!isRun_) return;
  Ref<QuickVarList> args = args_;  // a copy, because a callback may restart the timer
  if (elapsed_ >= nextTick_) {
    Guarded([&] { onRunning_(*args); });
    nextTick_ = elapsed_ + duration_;
    // The callback may have paused or destroyed the timer.
    if (!isRun_) return;
  }
  elapsed_ = FrameClock::RealNow() - paused_ - start_;
  if (total_ <= 0 || elapsed_ <= total_) return;
  Guarded([&] { onFinish_(*args); });
  if (repeate_) ReStart();
  else Destroy();
}

void ObjectTimer::Destroy() {
  // With the flags set, later calls of Pause and Connitue return without effect.
  isRun_ = false;
  isFinish_ = true;
  Scene::Destroy(node);
}
