#pragma once
#include "base/registry.h"

class Animator;

// What happens while an animator is in a certain state. The controller names the class at the
// state; each animator has an object of its own. The calls come after the bones have been moved.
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
