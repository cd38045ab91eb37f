#pragma once
#include "platform/draw/camera.h"

// Shadows of solid objects. Before a camera draws the world, the scene is drawn from the sun. Whatever the sun doesn't
// see is in shadow. Camera::Render keeps one SunView while it draws.
class SunView {
 public:
  static inline int pixels = 0;  // the side length of the sun's picture; 0: soft spots replace shadows

  explicit SunView(const Camera& viewer);
  ~SunView();
  SunView(const SunView&) = delete;

  enum class Step { None, Taking, Taken };  // None: the current drawing has no shadows
  static Step Now() { return now_; }

 private:
  static inline Step now_ = Step::None;
  const bool takes_;
};
