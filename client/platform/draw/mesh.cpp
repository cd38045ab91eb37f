/*
 * Computes boxes around points and other boxes, and empties, saves and loads meshes.
 */
#include "platform/draw/mesh.h"

REGISTER(Mesh);

Bounds Bounds::Around(const std::vector<Vec3>& points) {
  // The search starts at a real point; starting at 0 would pull the origin into the box.
  if (points.empty()) return {};
  Vec3 low = points[0], high = points[0];
  for (Vec3 point : points) {
    low = glm::min(low, point);
    high = glm::max(high, point);
  }
  return {(low + high) * 0.5f, (high - low) * 0.5f};
}

// Adds up how far each turned half axis reaches. An extent of 2 1 1 turned by 90 degrees around z
// becomes 1 2 1.
Bounds Bounds::Moved(const Mat4& m) const {
  Vec3 reach = glm::abs(Vec3(m[0])) * extent.x + glm::abs(Vec3(m[1])) * extent.y + glm::abs(Vec3(m[2])) * extent.z;
  return {Vec3(m * Vec4(center, 1)), reach};
}

Bounds Bounds::With(const Bounds& other) const {
  Vec3 low = glm::min(Min(), other.Min()), high = glm::max(Max(), other.Max());
  return {(low + high) * 0.5f, (high - low) * 0.5f};
}

void Mesh::Clear() {
  positions.clear();
  normals.clear();
  uvs.clear();
  uvs2.clear();
  colors.clear();
  bones.clear();
  weights.clear();
  // One empty part, as in a new mesh.
  parts.assign(1, {});
  bindPoses.clear();
  bounds = {};
  coarse = nullptr;
  hasFacets = false;
  change = 0;
  // The version goes up instead of back to 1, so the emptied mesh differs from its earlier state.
  Changed();
}

std::string Mesh::Save(const Mesh& mesh) { return mesh.SaveLists(); }
void Mesh::Load(std::string data) { LoadLists(data); }
