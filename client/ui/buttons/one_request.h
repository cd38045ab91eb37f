#pragma once
#include "base/clock.h"

// Two quick taps on a button ask the server once:
//
//   if (learning_.Begin()) NetworkManager::SendCustom(...);  // false while there is no answer
//   learning_.End();                                         // at whatever comes of it
//
// When the server says nothing, the player can soon try again.
class OneRequest {
 public:
  explicit OneRequest(double patience = 1.5) : patience_(patience) {}  // seconds

  bool IsWaiting() const { return FrameClock::Now() < until_; }
  bool Begin() {
    if (IsWaiting()) return false;
    until_ = FrameClock::Now() + patience_;
    return true;
  }
  void End() { until_ = 0; }

 private:
  const double patience_;
  double until_ = 0;
};
