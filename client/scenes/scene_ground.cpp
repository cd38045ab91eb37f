/*
 * Puts the triangles of the navigation mesh into an octree, which the ray queries search until the
 * next Build replaces it.
 */
#include "scenes/scene_ground.h"

#include "platform/nav/navigation.h"

REGISTER(SceneGround);

void SceneGround::Build() {
  constexpr int octreeDepth = 3;
  const Navigation::Triangles ground = Navigation::Triangulate();
  auto& octree = Instance()->octree_;
  octree = nullptr;
  if (ground.points.empty()) return;
  Bounds box = Bounds::Around(ground.points);
  // The margin gives even flat ground a box with some height.
  box.extent += Vec3(5);
  octree = std::make_unique<TriangleOctree>(box, octreeDepth);
  auto corner = [&](size_t i) { return ground.points[size_t(ground.corners[i])]; };
  for (size_t i = 0; i + 2 < ground.corners.size(); i += 3) octree->Add({corner(i), corner(i + 1), corner(i + 2)});
}

std::optional<Vec3> SceneGround::Raycast(const Ray& ray) {
  auto& octree = Instance()->octree_;
  return octree ? octree->Hit(ray) : std::nullopt;
}

std::optional<Vec3> SceneGround::SamplePositionByRay(Vec3 reference, const Ray& ray) {
  if (auto hit = Raycast(ray)) return hit;
  // From a height of 12 with a slope of -0.5, the ray reaches a reference height of 2 at distance
  // 20. A level ray gets -1 and, like one that points away from that height, finds nothing.
  const float distance = ray.direction.y != 0 ? (reference.y - ray.origin.y) / ray.direction.y : -1;
  return distance >= 0 ? Navigation::Nearest(ray.At(distance), 500) : std::nullopt;
}
