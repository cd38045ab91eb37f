#pragma once
#include "platform/draw/camera.h"

// On the main camera of a scene: small things are drawn only near by.
class MainCameraController : public Component {
 public:
  void ResetCullDistance();
};
