#pragma once
#include "platform/draw/camera.h"

// Shadows of solid things. Before a camera draws the world, the sun takes a picture of what stands there; what
// it does not see then lies in the shade. One stands in Camera::Render, for as long as that camera draws.
class SunView {
 public:
  static inline int pixels = 0;  // the side of the sun's picture; 0: soft spots below things have to do

  explicit SunView(const Camera& viewer);
  ~SunView();
  SunView(const SunView&) = delete;

  enum class Step { None, Taking, Taken };  // None: what is drawn now has no shadows
  static Step Now() { return now_; }

 private:
  static inline Step now_ = Step::None;
  const bool takes_;
};
