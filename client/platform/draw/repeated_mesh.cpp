/*
 * Draws one mesh once for each spot, with the bounds of every copy kept for skipping unseen ones.
 * PlaceAll fills this store for both WorldBounds and AddItems, and compares the node's placement
 * stamp and the number of spots to decide whether to refill it.
 */
#include "platform/draw/repeated_mesh.h"

#include "platform/draw/camera.h"

REGISTER(RepeatedMesh);

void Parse(std::string_view text, RepeatedMesh::Spot& spot) {
  float* numbers[] = {&spot.position.x, &spot.position.y, &spot.position.z, &spot.turn, &spot.size};
  size_t index = 0;
  // Repeated spaces are skipped and further numbers ignored. "3 0 5 90" leaves the size as it was.
  for (std::string_view part : Split(text, ' '))
    if (!part.empty() && index < std::size(numbers)) *numbers[index++] = float(ParseDouble(part));
}

static Mat4 PlaceOf(const RepeatedMesh::Spot& spot) {
  return Placement(spot.position, FromEuler({0, spot.turn, 0}), Vec3(spot.size));
}

Bounds RepeatedMesh::LocalBounds() const {
  if (!mesh || spots.empty()) return {};
  Bounds all = mesh->bounds.Moved(PlaceOf(spots[0]));
  for (const Spot& spot : spots) all = all.With(mesh->bounds.Moved(PlaceOf(spot)));
  return all;
}

void RepeatedMesh::PlaceAll() const {
  if (stamp_ == node->PlacementStamp() && placed_.size() == spots.size()) return;
  stamp_ = node->PlacementStamp();
  placed_.clear();
  whole_ = {};
  // The list stays empty here, so while there are spots, the next call tries again.
  if (!mesh) return;
  for (const Spot& spot : spots) {
    Mat4 world = node->WorldMatrix() * PlaceOf(spot);
    placed_.push_back({world, mesh->bounds.Moved(world)});
    // The first box replaces the empty one instead of being joined to it.
    whole_ = placed_.size() == 1 ? placed_[0].bounds : whole_.With(placed_.back().bounds);
  }
}

void RepeatedMesh::AddItems(const Camera& camera, std::vector<DrawItem>& items) {
  if (!mesh) return;
  PlaceAll();
  for (int part = 0; part < int(mesh->parts.size()); ++part) {
    // Material and overrides are equal for all copies; place and distance are replaced below for
    // each.
    const DrawItem pattern = ItemFor(camera, *mesh, part);
    for (const Placed& placed : placed_) {
      if (!camera.Sees(placed.bounds, node->layer)) continue;
      DrawItem item = pattern;
      item.world = placed.world;
      item.distance = glm::distance(camera.Eye(), placed.bounds.center);
      items.push_back(item);
    }
  }
}
