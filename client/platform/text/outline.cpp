/*
 * Draws outlines and shadows as copies of a mesh in one colour. AddBelow puts the triangles of the
 * copies before the original ones, so that they are drawn first, but appends their corners after
 * the original corners. Outline makes eight copies in a circle, Shadow a single one.
 */
#include "platform/text/outline.h"

#include <cmath>
#include <span>

#include "platform/draw/mesh.h"

REGISTER(Outline);
REGISTER(Shadow);

// Adds copies of the mesh behind it, in one colour and moved by `offsets` in pixels.
static void AddBelow(GraphicMesh& mesh, std::span<const Vec2> offsets, Color color) {
  size_t corners = mesh.corners.size();
  uint32_t packed = PackColor(color), opacity = packed >> 24;
  std::vector<uint32_t> triangles;
  std::vector<GraphicMesh::Run> runs;
  int begin = 0;
  for (const GraphicMesh::Run& run : mesh.runs) {
    // The corners of each copy follow those before it: with 4 corners, index 2 becomes 14 in the
    // third copy.
    for (size_t copy = 1; copy <= offsets.size(); ++copy)
      for (int i = begin; i < run.end; ++i) triangles.push_back(uint32_t(mesh.triangles[size_t(i)] + copy * corners));
    begin = run.end;
    runs.push_back({run.texture, int(triangles.size())});
  }
  for (Vec2 offset : offsets) {
    offset = glm::round(offset * mesh.pixelsPerUnit) / mesh.pixelsPerUnit;
    for (size_t i = 0; i < corners; ++i) {
      GraphicMesh::Corner corner = mesh.corners[i];
      corner.at += offset;
      // Opacities multiply, so faded graphics get faded copies: 128 and 128 give 64.
      corner.color = (packed & 0xFFFFFF) | (corner.color >> 24) * opacity / 255 << 24;
      mesh.corners.push_back(corner);
    }
  }
  // Runs store only their ends, so the original ones move up by the size of the copies. This must
  // happen before the insert below.
  for (GraphicMesh::Run run : mesh.runs) runs.push_back({run.texture, run.end + int(triangles.size())});
  triangles.insert(triangles.end(), mesh.triangles.begin(), mesh.triangles.end());
  mesh.triangles = std::move(triangles);
  mesh.runs = std::move(runs);
}

void Outline::Change(GraphicMesh& mesh) {
  // At least one pixel, so that thin outlines don't round to nothing.
  float side = std::max(width.Get(), 1 / mesh.pixelsPerUnit), slant = side * 0.71f;
  const Vec2 around[] = {
      {side, 0}, {slant, slant}, {0, side}, {-slant, slant}, {-side, 0}, {-slant, -slant}, {0, -side}, {slant, -slant}};
  AddBelow(mesh, around, color);
}

void Shadow::Change(GraphicMesh& mesh) { AddBelow(mesh, {&offset.Get(), 1}, color); }
