#pragma once
#include <span>

#include "platform/draw/camera.h"

// What effects need to know of a camera to turn to it.
struct Viewer {
  explicit Viewer(const Camera& camera);
  Vec3 eye, right, up, forward;
  bool isFlat;  // it sees everything from the same side

  Vec3 Towards(Vec3 point) const { return isFlat ? forward : point - eye; }
  float Depth(Vec3 point) const { return glm::dot(point - eye, forward); }
};

// A band through points that faces the viewer; its texture runs along it, u from 0 to 1 at the last
// point. Its lists in the mesh are positions, uvs and colors.
struct RibbonPoint {
  Vec3 at{0};
  float width = 0;
  uint32_t color = ~0u;
  float along = 0;  // u
};
void AddRibbon(Mesh& mesh, const Viewer& viewer, std::span<const RibbonPoint> points, Vec2 rows = {0, 1});

// Empties the mesh; the room it has taken stays.
void Restart(Mesh& mesh);
