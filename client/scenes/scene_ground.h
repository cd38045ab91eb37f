#pragma once
#include "platform/scene/manager.h"
#include "scenes/triangle_octree.h"

// The ground of the scene on which characters can walk, to find the point under a tap. Empty until a level has loaded,
// and in levels without walkable ground.
class SceneGround : public ManagerTemplate<SceneGround> {
 public:
  static void Build();  // reads the walkable ground of the level that has just been loaded

  // Returns where a ray hits the ground. If it misses, the second function returns the ground nearest to the point
  // where the ray reaches the height of `reference`.
  static std::optional<Vec3> Raycast(const Ray& ray);
  static std::optional<Vec3> SamplePositionByRay(Vec3 reference, const Ray& ray);

 private:
  std::unique_ptr<TriangleOctree> octree_;
};
