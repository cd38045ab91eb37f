#pragma once  // To ask the server once when a button that costs nothing is tapped quickly: OneRequest
#include "base/clock.h"
#include "net/server_answers.h"

// Quick taps on a button ask the server once, however slow the line is:
//
//   if (learning_.Begin()) Send(WakeDragon{dragon});  // false while the last one has no answer
//
// Whatever the server does about it is an answer, and so is the loss of the connection. It waits at least as long as a
// double tap takes. What costs something says SpendOnClick instead, see ui/items/spend_on_click.h.
class OneRequest {
 public:
  bool IsWaiting() const { return FrameClock::Now() < until_ || !ServerAnswers::HaveCome(request_); }
  bool Begin() {
    constexpr double doubleTap = 0.5;  // seconds
    if (IsWaiting()) return false;
    until_ = FrameClock::Now() + doubleTap;
    request_ = ServerAnswers::Expect();
    return true;
  }

 private:
  double until_ = 0;
  int request_ = 0;
};
