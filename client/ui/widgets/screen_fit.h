#pragma once
#include "platform/widgets/canvas.h"

// For cameras and canvases that were designed for one shape of screen. Each adapts once, in its first frame.

// Keeps the canvas's designed height on wide screens, and its width on narrow ones.
class CanvasMatchByHW : public Component {
 protected:
  void OnFirstFrame() override;
};

// Widens the camera's field of view on screens narrower than the design.
class CamerafieldOfView : public Component {
 public:
  FIELD(float, designWidth, 1920.0f);
  FIELD(float, designHeight, 1080.0f);

 protected:
  void OnFirstFrame() override;
};

// Narrows the view of an orthographic camera on such screens.
class UICameraScale : public Component {
 public:
  FIELD(float, designWidth, 1920.0f);
  FIELD(float, designHeight, 1080.0f);

 protected:
  void OnFirstFrame() override;
};
