#pragma once
#include "platform/scene/node.h"

// For a Graphic that lies over others and lets somebody below it have some of its touches.
class PassesTouches {
 public:
  virtual ~PassesTouches() = default;
  virtual Ref<Node> TouchedAt(Vec2 localPoint) = 0;  // its own node, or another one
};
