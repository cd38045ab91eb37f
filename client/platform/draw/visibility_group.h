#pragma once
#include "platform/draw/camera.h"

struct BoundingSphere {
  Vec3 center{0};
  float radius = 0;
};

// Tells which spheres of a set a camera sees, so that objects out of sight can hide or rest. The answers are from the
// last drawing. A sphere counts as visible until it has been tested, and always if there is no camera or the group is
// disabled.
class VisibilityGroup : public Object {
 public:
  VisibilityGroup();
  ~VisibilityGroup() override;
  std::vector<BoundingSphere> spheres;  // may be longer than `count` and may change at any time
  int count = 0;
  Ref<Camera> camera;
  bool enabled = true;

  bool IsVisible(int index) const;
  void Release();  // stops testing

  static void TestAll();  // called by Cameras::DrawAll

 private:
  std::vector<bool> hidden_;
};
