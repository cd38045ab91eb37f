#pragma once  // To know whether a request of this screen still waits for its answer: OneRequest
#include "base/clock.h"
#include "net/server_answers.h"

// Quick taps on a button say the same thing once, see SentCommands; this is for who has to know that he waits, or means
// the same by several buttons:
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
