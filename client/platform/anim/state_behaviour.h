#pragma once
#include "base/registry.h"

class Animator;

// What happens while an animator is in a certain state. The controller names the class in the state, and each animator
// has its own object of it. The calls come after the bones have moved.
class StateBehaviour : public Object {
 public:
  using Family = StateBehaviour;
  struct Moment {
    double time;   // in lengths of the clip since the state began: 2.5 is the middle of the third pass
    float length;  // seconds
  };
  virtual void OnEnter(Animator&) {}
  virtual void OnUpdate(Animator&, Moment) {}
  virtual void OnExit(Animator&) {}
};
