#pragma once
#include "platform/draw/camera.h"

// Beside a camera that looks at figures for panels: it draws only when it is asked to, or every frame by
// itself.
class UIModelCamera : public Component {
 public:
  FIELD(bool, allowUpdate, true);  // every frame by itself
  FIELD(bool, updateDelta, true);  // at every request; otherwise at every third one
  FIELD(Vec3, defaultPosition, 0.0f, 0.0f, 0.0f);
  static constexpr const char* playerShader = "Rivi03-ModelShow";

  Ref<Camera> cam;
  void Draw();
  void SetCamera(int boss);  // lasting: to where that boss is seen best

 private:
  void OnCreate() override { cam = node->Get<Camera>(); }
  void OnFirstFrame() override {
    if (cam) cam->SetEnabled(false);
  }
  void OnUpdate() override {
    if (allowUpdate) Draw();
  }
  int countTime_ = 0;
};

// On a widget that holds things in space: they become smaller on narrow screens.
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
