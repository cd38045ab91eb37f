#pragma once
#include "platform/scene/rect.h"

// Keeps its rectangle, which spans the one above, clear of notches and rounded corners.
class SafeArea : public Component {
 public:
  // What the device takes at the left, foot, right and top, in pixels. Told by the frame loop.
  static void Set(Vec4 insets);
  static Vec4 Insets();

 protected:
  void OnEnable() override { Fit(); }
  void OnUpdate() override { Fit(); }

 private:
  void Fit();
};
