/*
 * Cuts a convex shape along a line: it walks the edges, keeps corners on the inner side and adds a
 * blended point where an edge crosses the line.
 */
#include "platform/widgets/polygon.h"

void Cut(Polygon& shape, Vec3 side) {
  static Polygon kept;  // static to keep its memory; main thread only
  kept.clear();
  auto inside = [&](const PolygonPoint& point) { return side.x * point.at.x + side.y * point.at.y + side.z; };
  for (size_t i = 0; i < shape.size(); ++i) {
    const PolygonPoint &from = shape[i], &to = shape[(i + 1) % shape.size()];
    float a = inside(from), b = inside(to);
    if (a >= 0) kept.push_back(from);
    if ((a >= 0) == (b >= 0)) continue;
    // The share of the edge before the line: a = 3 and b = -1 give 0.75. Only one of them is
    // negative here, so a - b is never 0.
    float t = a / (a - b);
    kept.push_back({glm::mix(from.at, to.at, t), glm::mix(from.uv, to.uv, t), glm::mix(from.color, to.color, t)});
  }
  std::swap(shape, kept);
}
