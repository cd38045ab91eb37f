#pragma once
#include "platform/scene/node.h"

// Invisible barriers in the world. Those on the layer "AirWall" stop everybody.
class AirWallManager {
 public:
  static bool CheckAirWallHit(Ref<Node> mover, int camp);  // whether one stands less than a metre ahead
};
