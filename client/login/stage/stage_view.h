#pragma once
#include "platform/draw/camera.h"

// Beside a camera that screens move about: lifts the whole picture, so that buttons find room below the
// figures.
class StageView : public Component {
 public:
  FIELD(float, lift);  // degrees

 private:
  void OnLateUpdate() override;
};
