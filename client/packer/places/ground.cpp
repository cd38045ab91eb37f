/*
 * Answers height questions about the land, and turns pieces into shadow meshes, colliders and
 * input for the navigation mesh. Ground::Add has to run for the land first, since shadows and
 * walkable ground are made from the stored triangles. Solids is built separately from the kit and
 * the spots, and Ground::ForWalking joins its floors and blocks with the land. PlaceOf gives the
 * transform of a spot, so shadows and obstacles of a piece agree.
 */
#include "packer/places/ground.h"

#include <array>
#include <cmath>

Mat4 PlaceOf(const RepeatedMesh::Spot& spot) {
  return Placement(spot.position, FromEuler({0, spot.turn, 0}), Vec3(spot.size));
}

static Vec3 On(const Mat4& place, Vec3 point) { return Vec3(place * Vec4(point, 1)); }

// Stores the triangles of all parts, and enters each one in every square that its bounding box
// touches. The index is taken before the triangle is stored, so it is the current count.
void Ground::Add(const Mesh& mesh, Vec3 offset) {
  for (auto& part : mesh.parts)
    for (size_t i = 0; i + 2 < part.size(); i += 3) {
      Triangle t{
          mesh.positions[part[i]] + offset, mesh.positions[part[i + 1]] + offset, mesh.positions[part[i + 2]] + offset};
      // With squares of 2, a triangle from x = 3 to x = 7 is entered in columns 1 to 3.
      // Coordinates beyond the grid are clamped to the outermost squares, so the index stays in
      // range.
      Vec3 low = glm::min(t.a, glm::min(t.b, t.c)) / step, high = glm::max(t.a, glm::max(t.b, t.c)) / step;
      auto cell = [&](float at) { return size_t(glm::clamp(at, 0.0f, float(cells_ - 1))); };
      for (size_t z = cell(low.z); z <= cell(high.z); ++z)
        for (size_t x = cell(low.x); x <= cell(high.x); ++x) buckets_[z * cells_ + x].push_back(int(triangles_.size()));
      triangles_.push_back(t);
    }
}

// Returns nothing outside the grid or where no triangle lies below the point. The range is checked
// before the division, as a negative number must not become a size_t.
std::optional<float> Ground::HeightAt(float x, float z) const {
  if (x < 0 || z < 0 || x >= float(cells_) * step || z >= float(cells_) * step) return {};
  for (int index : buckets_[size_t(z / step) * cells_ + size_t(x / step)]) {
    const auto& [a, b, c] = triangles_[size_t(index)];
    // This is twice the signed area seen from above. It is near zero for upright triangles, which
    // have no single height at a point and would cause a division by about zero.
    float whole = (b.z - c.z) * (a.x - c.x) + (c.x - b.x) * (a.z - c.z);
    if (std::abs(whole) < 1e-6f) continue;
    float u = ((b.z - c.z) * (x - c.x) + (c.x - b.x) * (z - c.z)) / whole;
    float v = ((c.z - a.z) * (x - c.x) + (a.x - c.x) * (z - c.z)) / whole;
    // The small tolerance keeps points on a shared edge from slipping between two triangles. Where
    // triangles overlap, the one added first gives the height.
    if (u >= -1e-4f && v >= -1e-4f && u + v <= 1.0001f) return a.y * u + b.y * v + c.y * (1 - u - v);
  }
  return {};
}

// ---- shadows

void Ground::AddShadow(Mesh& mesh, const Mat4& place, const Piece::Area& area) const {
  // The middle decides for the whole shadow: if there is no ground below it, nothing is added.
  Vec3 middle = On(place, {area.x, 0, area.z});
  std::optional<float> below = HeightAt(middle.x, middle.z);
  if (!below) return;
  const bool raised = middle.y - *below > 0.12f;  // it is on a floor, not on the ground
  // On the ground the shadow is a grid that follows the slope, with about one square per metre:
  // 3.6 by 1.2 gives 3 squares a side, so 16 points and 18 triangles. On a floor, a single flat
  // square is enough.
  const int squares = raised ? 1 : glm::clamp(int(std::max(area.width, area.depth)), 1, 8);
  const uint32_t first = uint32_t(mesh.positions.size());
  const Vec2 awayFromSun{0.06f * area.width, 0.05f * area.depth};
  for (int row = 0; row <= squares; ++row)
    for (int column = 0; column <= squares; ++column) {
      Vec2 uv{float(column) / float(squares), float(row) / float(squares)};
      Vec3 at = On(place, {area.x + (uv.x - 0.5f) * area.width, 0, area.z + (uv.y - 0.5f) * area.depth});
      at.x += awayFromSun.x;
      at.z += awayFromSun.y;
      // The height is looked up after the shift away from the sun, so that the point fits the
      // ground where it really ends up.
      at.y = (raised ? middle.y : HeightAt(at.x, at.z).value_or(*below)) + 0.04f;
      mesh.positions.push_back(at);
      mesh.uvs.push_back(uv);
    }
  for (int row = 0; row < squares; ++row)
    for (int column = 0; column < squares; ++column) {
      // Here b is the point below a in the next row. With 2 squares a side, the first square uses
      // points 0, 3, 4 and 0, 4, 1, counted from `first`, because the mesh already holds earlier
      // shadows.
      uint32_t a = first + uint32_t(row * (squares + 1) + column), b = a + uint32_t(squares) + 1;
      mesh.parts[0].insert(mesh.parts[0].end(), {a, b, b + 1, a, b + 1, a + 1});
    }
}

Ref<Mesh> Ground::Shadows(
    const std::map<std::string, Piece>& kit, const std::vector<Place::Pieces>& pieces, Box2 area) const {
  Ref<Mesh> mesh = New<Mesh>();
  for (const Place::Pieces& many : pieces)
    for (const RepeatedMesh::Spot& spot : many.at)
      if (area.Contains({spot.position.x, spot.position.z}))
        for (const Piece::Area& shadow : kit.at(many.kind).shadows) AddShadow(*mesh, PlaceOf(spot), shadow);
  mesh->FitBounds();
  return mesh;
}

// ---- walkable ground

// Returns the part of a triangle above a height: up to four corners, in order.
static std::vector<Vec3> Above(float height, std::array<Vec3, 3> corners) {
  std::vector<Vec3> left;
  for (size_t i = 0; i < 3; ++i) {
    Vec3 from = corners[i], to = corners[(i + 1) % 3];
    if (from.y >= height) left.push_back(from);
    // An edge that crosses the height adds the crossing point. From y = -1 to y = 3 with height 0,
    // that is a quarter of the way. The two ends lie on different sides, so the divisor can't be
    // zero.
    if ((from.y >= height) != (to.y >= height)) left.push_back(glm::mix(from, to, (height - from.y) / (to.y - from.y)));
  }
  return left;
}

WalkGround Ground::ForWalking(const Solids& solids, float wade) const {
  WalkGround walk;
  // Floors are taken over whole, without the test for depth, so a floor over deep water can still
  // be walked on.
  walk.points = solids.floors;
  walk.blocks = solids.blocks;
  for (const Triangle& t : triangles_) {
    std::vector<Vec3> left = Above(wade, {t.a, t.b, t.c});
    // Splits what is left into a fan around its first corner: four corners give 0, 1, 2 and 0, 2,
    // 3. With nothing above the water, the loop doesn't run.
    for (size_t i = 2; i < left.size(); ++i) walk.points.insert(walk.points.end(), {left[0], left[i - 1], left[i]});
  }
  for (size_t i = 0; i < walk.points.size(); ++i) walk.corners.push_back(int(i));
  return walk;
}

Solids::Solids(const std::map<std::string, Piece>& kit, const std::vector<Place::Pieces>& pieces) {
  for (const Place::Pieces& many : pieces) {
    const Piece& piece = kit.at(many.kind);
    // Such pieces add neither floors nor obstacles.
    if (piece.way == "pass") continue;
    for (const RepeatedMesh::Spot& spot : many.at) {
      const Mat4 place = PlaceOf(spot);
      for (auto& f : piece.floors)
        for (size_t corner : {0, 1, 2, 0, 2, 3}) floors.push_back(On(place, f[corner]));
      for (const Piece::Area& block : piece.blocks) {
        float x = block.width / 2, z = block.depth / 2;
        auto corner = [&](float right, float up) { return On(place, {block.x + right, 0, block.z + up}); };
        // The lower end is half a metre below the spot whatever the size, while the height is
        // scaled: at y = 10, a piece of height 2 and size 1.5 blocks from 9.5 to 13.
        blocks.push_back({{corner(-x, -z), corner(-x, z), corner(x, z), corner(x, -z)}, spot.position.y - 0.5f,
            spot.position.y + piece.height * spot.size});
      }
    }
  }
}

Ref<Mesh> Solids::FloorMesh() const {
  Ref<Mesh> mesh = New<Mesh>();
  mesh->positions = floors;
  for (uint32_t i = 0; i < floors.size(); ++i) mesh->parts[0].push_back(i);
  mesh->FitBounds();
  return mesh;
}

static bool IsWide(const WalkGround::Block& block) {  // not just a railing
  constexpr float width = 3.5f, depth = 0.5f;
  // Compares the longer and the shorter side, so the direction of the block doesn't matter. A
  // block of 4 by 0.6 is wide, one of 4 by 0.3 is not. The corners already include the size of the
  // spot.
  const auto [less, more] = std::minmax(
      {glm::distance(block.corners[0], block.corners[1]), glm::distance(block.corners[1], block.corners[2])});
  return more >= width && less >= depth;
}

Ref<Mesh> Solids::WallMesh(bool wide) const {
  Ref<Mesh> mesh = New<Mesh>();
  for (const WalkGround::Block& block : blocks) {
    if (IsWide(block) != wide) continue;
    // Each box has eight points: four at the lower height, then the same four at the upper one, so
    // `high` is the point above `low`.
    const uint32_t low = uint32_t(mesh->positions.size()), high = low + 4;
    for (float height : {block.low, block.high})
      for (Vec3 corner : block.corners) mesh->positions.push_back({corner.x, height, corner.z});
    auto side = [&](uint32_t a, uint32_t b, uint32_t c, uint32_t d) {
      mesh->parts[0].insert(mesh->parts[0].end(), {a, b, c, a, c, d});
    };
    // The order of the corners makes the top face up and the sides face outward. There is no
    // bottom.
    side(high, high + 1, high + 2, high + 3);
    for (uint32_t i = 0; i < 4; ++i) side(low + i, low + (i + 1) % 4, high + (i + 1) % 4, high + i);
  }
  mesh->FitBounds();
  return mesh;
}
