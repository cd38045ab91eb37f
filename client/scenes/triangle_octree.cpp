/*
 * Stores triangles in nested boxes and finds the nearest one that a ray meets. Add passes a
 * triangle down until it straddles a middle plane or the depth runs out. Hit starts Find, which
 * carries the nearest distance so far through the parts and skips those that can't beat it.
 */
#include "scenes/triangle_octree.h"

#include <limits>

static constexpr float never = std::numeric_limits<float>::infinity();

void TriangleOctree::Add(const Triangle& triangle) {
  auto isAbove = [&](Vec3 point, int axis) { return point[axis] >= box_.center[axis]; };
  int eighth = 0;
  bool fits = depth_ > 0;
  for (int axis = 0; axis < 3; ++axis) {
    const bool above = isAbove(triangle.pt0, axis);
    fits &= above == isAbove(triangle.pt1, axis) && above == isAbove(triangle.pt2, axis);
    // Bit 0 is x, bit 1 y, bit 2 z: above in x and z but not in y gives 5.
    eighth |= above << axis;
  }
  if (!fits) return triangles_.push_back(triangle);
  auto& part = eighths_[size_t(eighth)];
  if (!part) {
    // The extent is half the box's size: center 0 and extent 8 give parts centred at -4 and 4 with
    // extent 4.
    const Vec3 half = box_.extent / 2.0f;
    const Vec3 side(eighth & 1 ? 1 : -1, eighth & 2 ? 1 : -1, eighth & 4 ? 1 : -1);
    part = std::make_unique<TriangleOctree>(Bounds{box_.center + side * half, half}, depth_ - 1);
  }
  part->Add(triangle);
}

std::optional<Vec3> TriangleOctree::Hit(const Ray& ray) const {
  float nearest = never;
  Find(ray, nearest);
  return nearest < never ? std::optional(ray.At(nearest)) : std::nullopt;
}

// Returns the distance at which the ray enters the box, or `never`.
static float Entry(const Ray& ray, const Bounds& box) {
  float from = 0, to = never;
  for (int axis = 0; axis < 3; ++axis) {
    const float low = box.Min()[axis] - ray.origin[axis], high = box.Max()[axis] - ray.origin[axis],
                speed = ray.direction[axis];
    // A ray parallel to these two sides never crosses them, and dividing by 0 must be avoided. It
    // misses unless it starts between them.
    if (speed == 0) {
      if (low > 0 || high < 0) return never;
      continue;
    }
    from = std::max(from, std::min(low / speed, high / speed));
    to = std::min(to, std::max(low / speed, high / speed));
  }
  // `from` starts at 0, so an origin inside the box gives 0, and a box behind the ray ends below 0
  // and is missed.
  return from <= to ? from : never;
}

// Returns the distance along the ray to the triangle. Both sides of the triangle count.
static float Distance(const Ray& ray, const TriangleOctree::Triangle& t) {
  const Vec3 first = t.pt1 - t.pt0, second = t.pt2 - t.pt0, across = glm::cross(ray.direction, second);
  const float whole = glm::dot(first, across);
  // Near 0 the ray is parallel to the triangle, or the triangle has no area.
  if (std::abs(whole) < 1e-9f) return never;
  const Vec3 start = ray.origin - t.pt0, other = glm::cross(start, first);
  // The weights of pt1 and pt2 at the point where the ray meets the plane; inside the triangle
  // neither is negative and their sum is at most 1.
  const float u = glm::dot(start, across) / whole, v = glm::dot(ray.direction, other) / whole;
  const float distance = glm::dot(second, other) / whole;
  return u >= 0 && v >= 0 && u + v <= 1 && distance >= 0 ? distance : never;
}

void TriangleOctree::Find(const Ray& ray, float& nearest) const {
  // Own triangles come first, since a smaller `nearest` rules out more parts below.
  for (const Triangle& triangle : triangles_) nearest = std::min(nearest, Distance(ray, triangle));
  for (auto& part : eighths_)
    if (part && Entry(ray, part->box_) < nearest) part->Find(ray, nearest);
}
