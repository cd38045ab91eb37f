#pragma once
#include "platform/draw/camera.h"

// On a camera that screens move: raises the whole picture, so that buttons fit below the characters.
class StageView : public Component {
 public:
  FIELD(float, lift);  // in degrees

 private:
  void OnLateUpdate() override;
};
