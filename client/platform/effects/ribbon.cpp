/*
 * Takes the viewing axes from a camera and builds bands of triangles that turn their broad side to
 * it. AddRibbon appends to the mesh, so many bands can share one after a single Restart.
 */
#include "platform/effects/ribbon.h"

Viewer::Viewer(const Camera& camera) : eye(camera.Eye()), isFlat(camera.orthographic) {
  const Mat4 view = camera.WorldToCamera();
  // The axes are the rows of the view matrix, which glm indexes by column first. The camera looks
  // along its negative z axis, hence the minus for `forward`.
  right = {view[0][0], view[1][0], view[2][0]};
  up = {view[0][1], view[1][1], view[2][1]};
  forward = -Vec3(view[0][2], view[1][2], view[2][2]);
}

void Restart(Mesh& mesh) {
  mesh.positions.clear();
  mesh.uvs.clear();
  mesh.colors.clear();
  mesh.parts[0].clear();
}

void AddRibbon(Mesh& mesh, const Viewer& viewer, std::span<const RibbonPoint> points, Vec2 rows) {
  if (points.size() < 2) return;
  uint32_t first = uint32_t(mesh.positions.size());
  Vec3 side = viewer.right;
  for (size_t i = 0; i < points.size(); ++i) {
    const RibbonPoint& point = points[i];
    Vec3 along = points[std::min(i + 1, points.size() - 1)].at - points[i ? i - 1 : 0].at;
    Vec3 across = glm::cross(along, viewer.Towards(point.at));
    float length = glm::length(across);
    // Points that coincide, or a band seen end-on, give no direction, so the last side stays. The
    // sign is flipped where needed to keep the band from twisting between two points.
    if (length > 1e-9f) {
      across /= length;
      side = glm::dot(across, side) < 0 && i ? -across : across;
    }
    mesh.positions.push_back(point.at - side * (point.width / 2));
    mesh.uvs.push_back({point.along, rows.x});
    mesh.positions.push_back(point.at + side * (point.width / 2));
    mesh.uvs.push_back({point.along, rows.y});
    mesh.colors.insert(mesh.colors.end(), 2, point.color);
  }
  for (uint32_t corner = first; corner + 3 < mesh.positions.size(); corner += 2)
    mesh.parts[0].insert(mesh.parts[0].end(), {corner, corner + 1, corner + 2, corner + 2, corner + 1, corner + 3});
}
