#pragma once
#include "platform/widgets/canvas.h"

// For cameras and canvases whose picture was composed for one shape of screen. Each looks at the
// screen once, with its first frame.

// A canvas as high as its design on wide screens, and as wide on narrow ones.
class CanvasMatchByHW : public Component {
 protected:
  void OnFirstFrame() override;
};

// Widens the view of a camera on screens narrower than the design.
class CamerafieldOfView : public Component {
 public:
  FIELD(float, designWidth, 1920.0f);
  FIELD(float, designHeight, 1080.0f);

 protected:
  void OnFirstFrame() override;
};

// Narrows an orthographic one there.
class UICameraScale : public Component {
 public:
  FIELD(float, designWidth, 1920.0f);
  FIELD(float, designHeight, 1080.0f);

 protected:
  void OnFirstFrame() override;
};
