/*
 * Draws a ground mesh and, at each side without a shown neighbour, a strip that hangs down from
 * its border. AddItems rebuilds the strips when the mesh has another version, and chooses the
 * sides anew for each camera.
 */
#include "platform/draw/terrain_tile.h"

REGISTER(TerrainTile);

static constexpr float depth = 4;  // the height of an edge in metres

void TerrainTile::AddItems(const Camera& camera, std::vector<DrawItem>& items) {
  if (!mesh) return;
  MeshRenderer::AddItems(camera, items);
  if (madeOf_ != mesh->version) MakeEdges();
  for (size_t side = 0; side < 4; ++side) {
    const Ref<TerrainTile>& neighbour = neighbours_[side];
    const bool goesOn = neighbour && neighbour->IsShown();
    if (!goesOn && !edges_[side]->positions.empty()) items.push_back(ItemFor(camera, *edges_[side], 0));
  }
}

// Adds a strip below each triangle side at the border, in the triangle's colour.
void TerrainTile::MakeEdges() {
  madeOf_ = mesh->version;
  const Vec3 low = mesh->bounds.Min(), high = mesh->bounds.Max();
  // In the order of neighbours_: left, top, right, bottom. Axis 0 is x and 2 is z.
  const std::pair<int, float> borders[] = {{0, low.x}, {2, high.z}, {0, high.x}, {2, low.z}};
  for (size_t side = 0; side < 4; ++side) {
    auto [axis, at] = borders[side];
    auto isOn = [&, axis = axis, at = at](
                    uint32_t corner) { return std::abs(mesh->positions[corner][axis] - at) < 0.01f; };
    Ref<Mesh> edge = edges_[side] = New<Mesh>();
    for (auto& part : mesh->parts)
      for (size_t i = 0; i + 2 < part.size(); i += 3)
        for (size_t k = 0; k < 3; ++k) {
          const uint32_t from = part[i + k], to = part[i + (k + 1) % 3], first = uint32_t(edge->positions.size());
          if (!isOn(from) || !isOn(to)) continue;
          const Vec3 a = mesh->positions[from], b = mesh->positions[to], down(0, -depth, 0);
          edge->positions.insert(edge->positions.end(), {a, b, b + down, a + down});
          // In a faceted mesh the last corner of a triangle holds its look. Otherwise the corner
          // where the side starts serves for the whole strip.
          const uint32_t look = mesh->hasFacets ? part[i + 2] : from;
          if (!mesh->normals.empty()) edge->normals.insert(edge->normals.end(), 4, mesh->normals[look]);
          if (!mesh->colors.empty()) edge->colors.insert(edge->colors.end(), 4, mesh->colors[look]);
          // Passes the shared side from b to a, while the ground triangle passes it from a to b,
          // so both have the same winding.
          for (uint32_t corner : {0, 2, 1, 0, 3, 2}) edge->parts[0].push_back(first + corner);
        }
    edge->FitBounds();
  }
}
