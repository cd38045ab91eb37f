#pragma once
#include <span>

#include "platform/draw/camera.h"

// The camera values that effects need to face it.
struct Viewer {
  explicit Viewer(const Camera& camera);
  Vec3 eye, right, up, forward;
  bool isFlat;  // for orthographic cameras: every point is seen from the same direction

  Vec3 Towards(Vec3 point) const { return isFlat ? forward : point - eye; }
  float Depth(Vec3 point) const { return glm::dot(point - eye, forward); }
};

// Adds a band through `points` that faces the viewer. The texture runs along it; u is 0 at the start and 1 at the last
// point. The mesh must have positions, uvs and colors, and no other lists.
struct RibbonPoint {
  Vec3 at{0};
  float width = 0;
  uint32_t color = ~0u;
  float along = 0;  // u
};
void AddRibbon(Mesh& mesh, const Viewer& viewer, std::span<const RibbonPoint> points, Vec2 rows = {0, 1});

// Empties the mesh but keeps its memory.
void Restart(Mesh& mesh);
