#pragma once
#include "platform/scene/node.h"

// For a Graphic that covers others and passes some of its touches to them.
class PassesTouches {
 public:
  virtual ~PassesTouches() = default;
  virtual Ref<Node> TouchedAt(Vec2 localPoint) = 0;  // returns the node that gets the touch: its own or another one
};
