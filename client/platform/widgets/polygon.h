#pragma once
#include <vector>

#include "platform/widgets/graphic.h"

// A point of a convex shape with texture and colour, which Cut can make smaller.
struct PolygonPoint {
  Vec3 at;
  Vec2 uv;
  Vec4 color;  // each value is from 0 to 255
};
using Polygon = std::vector<PolygonPoint>;

// Keeps only the part where side.x * x + side.y * y + side.z is at least 0.
void Cut(Polygon& shape, Vec3 side);

inline Vec4 UnpackColor(uint32_t c) { return Vec4(c & 255, c >> 8 & 255, c >> 16 & 255, c >> 24); }
inline uint32_t PackBytes(Vec4 c) {
  return uint32_t(c.x + 0.5f) | uint32_t(c.y + 0.5f) << 8 | uint32_t(c.z + 0.5f) << 16 | uint32_t(c.w + 0.5f) << 24;
}
