/*
 * Runs a single delay and a single countdown side by side; a pause holds the countdown but not the
 * delay.
 */
#include "core/timers/timer_manager.h"

#include "base/clock.h"

REGISTER(TimerManger);

void TimerManger::SetTimer(float seconds) {
  wait_ = seconds;
  waiting_ = true;
  paused_ = false;
}

void TimerManger::SetTimer1(int seconds, Callback<void(int)> callback) {
  remaining_ = seconds;
  counting_ = true;
  paused_ = false;
  sinceStep_ = 1;
  CallBack1.RemoveAll();
  CallBack1.Add(std::move(callback));
}

void TimerManger::SetPasue() {
  paused_ = true;
  std::exchange(CallBack2, {})();
}

void TimerManger::OnUpdate() {
  if (waiting_ && (waited_ += FrameClock::FrameTime()) > wait_) {
    waited_ = 0;
    waiting_ = false;
    // Emptied before the calls, so that a callback can add one for the next delay.
    std::exchange(CallBack, {})();
  }
  if (!counting_ || paused_ || (sinceStep_ += FrameClock::FrameTime()) < 1) return;
  sinceStep_ = 0;
  // A count of 2 reports 1, 0 and at last -1.
  if (remaining_ != 0) return CallBack1(--remaining_);
  --remaining_;
  counting_ = false;
  std::exchange(CallBack1, {})(-1);
}
