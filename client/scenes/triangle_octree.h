#pragma once
#include <array>
#include <memory>
#include <optional>

#include "platform/draw/mesh.h"

// Triangles of the ground, sorted into an octree. So a ray is only tested with the few triangles near it.
class TriangleOctree {
 public:
  struct Triangle {
    Vec3 pt0, pt1, pt2;
  };
  TriangleOctree(Bounds box, int depth) : box_(box), depth_(depth) {}
  void Add(const Triangle& triangle);  // adds it to the smallest part that contains all of it
  std::optional<Vec3> Hit(const Ray& ray) const;  // returns the nearest point, or none

 private:
  void Find(const Ray& ray, float& nearest) const;

  Bounds box_;
  int depth_;  // how often it can be divided
  std::vector<Triangle> triangles_;  // triangles that reach into several parts
  std::array<std::unique_ptr<TriangleOctree>, 8> eighths_;
};
