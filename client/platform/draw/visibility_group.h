#pragma once
#include "platform/draw/camera.h"

struct BoundingSphere {
  Vec3 center{0};
  float radius = 0;
};

// Tells which of a set of spheres a camera sees, for things that hide or rest while nobody looks.
// The answers are those of the last drawing. Without a camera, and while it is switched off, and
// until a sphere has been tested, it counts as visible.
class VisibilityGroup : public Object {
 public:
  VisibilityGroup();
  ~VisibilityGroup() override;
  std::vector<BoundingSphere> spheres;  // may be longer than `count` and is refilled at will
  int count = 0;
  Ref<Camera> camera;
  bool enabled = true;

  bool IsVisible(int index) const;
  void GetVisible(std::vector<int>& indices) const;  // of all that are visible, in order
  void Release();  // nothing is tested any more

  static void TestAll();  // by Cameras::DrawAll

 private:
  std::vector<bool> hidden_;
};
