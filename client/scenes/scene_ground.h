#pragma once
#include "platform/scene/manager.h"
#include "scenes/triangle_octree.h"

// The ground of the scene that can be walked on, for whoever points at it. There is none until a level
// stands, and none in a level without ways.
class SceneGround : public ManagerTemplate<SceneGround> {
 public:
  static void Build();  // from the ways of the level that has just been loaded

  // Where a ray meets the ground. The second answers for rays that pass beside it too: with the nearest
  // ground to where they reach the height of `reference`.
  static std::optional<Vec3> Raycast(const Ray& ray);
  static std::optional<Vec3> SamplePositionByRay(Vec3 reference, const Ray& ray);

 private:
  std::unique_ptr<TriangleOctree> octree_;
};
