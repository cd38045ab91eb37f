#pragma once
#include "platform/draw/camera.h"

// For the main camera of a scene. It draws small objects only nearby.
class MainCameraController : public Component {
 public:
  void ResetCullDistance();
};
