#pragma once
#include "platform/scene/node.h"

// Base of the components that play clips. Each is stepped once a frame while it is shown.
class Animated : public Component {
 public:
  virtual void Step(float seconds) = 0;

 protected:
  void OnEnable() override;
  void OnDisable() override;
};

// The step of the frame loop that moves all figures. It runs after the coroutines and before the late updates.
class Animators {
 public:
  static void Step(float seconds);  // game time, see FrameClock
};
