#pragma once
#include "platform/scene/rect.h"

// Keeps its rectangle, which fills its parent, away from notches and rounded corners.
class SafeArea : public Component {
 public:
  // Sets the blocked space at the left, bottom, right and top in pixels. Called by the frame loop.
  static void Set(Vec4 insets);
  static Vec4 Insets();

 protected:
  void OnEnable() override { Fit(); }
  void OnUpdate() override { Fit(); }

 private:
  void Fit();
};
