#pragma once  // To wait for an answer that may never come, however slow the connection is: Patience
#include "base/clock.h"
#include "net/subscriptions.h"

// Tells whether an answer of the server may still come. The server may refuse a request without an answer. So the
// waiting ends some seconds after the server has received the request, or with the connection.
//
//   Patience patience_{10};
//   if (patience_.Lasts()) return;
//   Send(OrderProduct{.product = 3});
//   patience_.Begin();
class Patience : public Object {
 public:
  explicit Patience(double seconds) : seconds_(seconds) {}
  void Begin();  // call it right after the request
  void End();
  bool Lasts() const { return asked_ != 0 || FrameClock::RealNow() < until_; }

 private:
  const double seconds_;
  int64_t asked_ = 0;  // when the request was sent; 0: the server has received it
  double until_ = 0;
  Subscriptions messages_;
};
