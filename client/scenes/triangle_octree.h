#pragma once
#include <array>
#include <memory>
#include <optional>

#include "platform/draw/mesh.h"

// Triangles of one kind of ground, sorted into the eighths of a box and the eighths of those: a ray is
// tried with the few that lie near it.
class TriangleOctree {
 public:
  struct Triangle {
    Vec3 pt0, pt1, pt2;
  };
  TriangleOctree(Bounds box, int depth) : box_(box), depth_(depth) {}
  void Add(const Triangle& triangle);  // to the smallest part that holds all of it
  std::optional<Vec3> Hit(const Ray& ray) const;  // the nearest point; none when it meets nothing

 private:
  void Find(const Ray& ray, float& nearest) const;

  Bounds box_;
  int depth_;  // how many times it may be divided
  std::vector<Triangle> triangles_;  // that reach over several eighths
  std::array<std::unique_ptr<TriangleOctree>, 8> eighths_;
};
