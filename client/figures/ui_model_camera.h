#pragma once
#include "platform/draw/camera.h"

// Add it beside a camera that shows figures in panels. The camera then draws on request, or every frame.
class UIModelCamera : public Component {
 public:
  FIELD(bool, allowUpdate, true);  // true: requests a picture every frame
  FIELD(bool, updateDelta, true);  // true: draws at every request; otherwise at every third one
  FIELD(Vec3, defaultPosition, 0.0f, 0.0f, 0.0f);
  static constexpr const char* playerShader = "Rivi03-ModelShow";

  Ref<Camera> cam;
  void Draw();
  void SetCamera(int boss);  // lasting: moves the camera to the place for that boss

 private:
  void OnCreate() override { cam = node->Get<Camera>(); }
  void OnFirstFrame() override {
    if (cam) cam->SetEnabled(false);
  }
  void OnUpdate() override {
    if (allowUpdate) Draw();
  }
  int requests_ = 0;
};

// Add it to a widget that holds figures or items. They become smaller on narrow screens.
class UIModelScale : public Component {
 public:
  FIELD(float, designWidth, 1920.0f);
  FIELD(float, designHeight, 1080.0f);

 private:
  void OnCreate() override;
  void OnFirstFrame() override;
  struct ScaleData {
    Ref<Node> transform;
    Vec3 beginScale;
  };
  std::vector<ScaleData> list_;
};
