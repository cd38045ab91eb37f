/*
 * Answers where the points of a cutscene lie and whether they are free, from the land, floors and
 * walls of its place. The constructor loads these once. An object made without a place has no
 * ground_, and then points are just reordered and all count as free.
 */
#include "packer/shows/show_ground.h"

#include "packer/places/level_making.h"

ShowGround::ShowGround(NewBundle& bundle, const std::string& name) {
  const std::string file = "places/" + name + ".json";
  const Place place = Place::Read(file, bundle.Read(file));
  size_ = place.size;
  ground_ = std::make_shared<Ground>(size_);
  floors_ = std::make_shared<Ground>(size_);
  for (const Place::Cell& cell : place.cells)
    if (Ref<Mesh> land = ReadLand(bundle, cell.file, "ground", place.cellSize))
      ground_->Add(*land, {float(cell.x) * place.cellSize, 0, float(cell.z) * place.cellSize});
  const Solids solids(Piece::ReadAll(kitFile, bundle.Read(kitFile)), place.pieces);
  floors_->Add(*solids.FloorMesh(), Vec3(0));
  walls_ = solids.blocks;
}

// Takes the highest of ground, floor and water, so ground at -1.5 without a floor gives 0. Where
// there is no ground there is no height, even if a floor is there.
std::optional<float> ShowGround::HeightAt(float x, float z) const {
  constexpr float water = 0;
  std::optional<float> ground = ground_->HeightAt(x, z), floor = floors_->HeightAt(x, z);
  if (!ground) return {};
  return std::max({*ground, floor.value_or(*ground), water});
}

// The map counts z from the opposite side. With a size of 100, "61,88,2.5" becomes x 61, z 12 and
// 2.5 above the height there; without a place it becomes x 61, height 2.5 and z 88.
Vec3 ShowGround::Point(Vec3 written) const {
  if (!ground_) return {written.x, written.z, written.y};
  const float z = size_ - written.y;
  return {written.x, HeightAt(written.x, z).value_or(0) + written.z, z};
}

static bool IsWithin(const WalkGround::Block& wall, Vec3 point, float room) {
  if (point.y < wall.low || point.y > wall.high + room) return false;
  float turn = 0;
  for (size_t i = 0; i < 4; ++i) {  // inside if it is on the same side of all edges, with some margin
    const Vec3 from = wall.corners[i], edge = wall.corners[(i + 1) % 4] - from;
    // The signed distance of the point from the line through this edge. The lower limit avoids a
    // division by zero if two corners coincide.
    const float side =
        (edge.x * (point.z - from.z) - edge.z * (point.x - from.x)) / std::max(0.01f, std::hypot(edge.x, edge.z));
    // The side on which the wall's middle lies counts as inside, so the corners may run in either
    // direction.
    if (turn == 0) {
      const Vec3 middle = (wall.corners[0] + wall.corners[2]) / 2.0f;
      turn = edge.x * (middle.z - from.z) - edge.z * (middle.x - from.x) > 0 ? 1.0f : -1.0f;
    }
    if (side * turn < -room) return false;
  }
  return true;
}

bool ShowGround::IsFree(Vec3 point, float room) const {
  if (!ground_) return true;
  const std::optional<float> height = HeightAt(point.x, point.z);
  if (height && point.y < *height + room) return false;
  return std::ranges::none_of(walls_, [&](auto& wall) { return IsWithin(wall, point, room); });
}
