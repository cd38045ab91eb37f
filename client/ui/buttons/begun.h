#pragma once  // To go on with what the player has begun, once he has what it takes: Begun
#include <functional>

#include "base/object.h"

// What the player has begun by his last tap or "Yes", for whoever has to get him something first, which takes a moment:
//
//   const Begun begun = Begun::Now();
//   ...                       // he agrees to the price
//   const Begun goesOn = begun.Agreed();
//   ...                       // it has come
//   goesOn.GoOn();            // as if he had tapped once more, unless he has tapped on something else by now
//
// Buttons, questions and cards say by themselves what they begin, by a Begun::Step. What code begins by itself is
// nothing that anybody waits for.
class Begun {
 public:
  static Begun Now() { return now_; }
  Begun Agreed() const;  // he still means it: what he taps on from now on may mean something else
  void GoOn() const;

  class Step;

 private:
  static Begun now_;
  Weak<Object> by_;
  std::function<void()> again_;
  int steps_ = -1;
};

// While one lives, all that runs is a part of what `by` begins; `again` does the same once more.
class Begun::Step {
 public:
  Step(const Ref<Object>& by, std::function<void()> again);
  Step(const Step&) = delete;
  Step& operator=(const Step&) = delete;
  ~Step();

 private:
  Begun outer_;
};
