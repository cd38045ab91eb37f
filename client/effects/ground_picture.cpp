#include "effects/ground_picture.h"

#include "core/helpers/layer.h"
#include "platform/physics/physics.h"

REGISTER(GroundPicture);

static constexpr float wide = 3;   // metres; smaller ones hardly sink in, and there are many of them
static constexpr float deep = 20;  // up and down: blows land on a bridge as well as below it

static bool IsWide(const Mat4& place) {
  return std::max(glm::length(Vec3(place[0])), glm::length(Vec3(place[1]))) >= wide;
}

Bounds GroundPicture::LocalBounds() const {
  Bounds flat = MeshRenderer::LocalBounds();
  if (IsWide(node->WorldMatrix())) flat.extent.z = deep;
  return flat;
}

void GroundPicture::AddItems(const Camera& camera, std::vector<DrawItem>& items) {
  if (mesh) items.push_back(ItemFor(camera, Shape(), 0));
}

const Mesh& GroundPicture::Shape() {
  const Mat4& place = node->WorldMatrix();
  if (!IsWide(place)) return *mesh;
  if (place != place_ || changes_ != Physics::Changes()) Lay();
  return laid_->positions.empty() ? *mesh : *laid_;
}

// ---- pieces of ground, seen from above: x and y on the picture, z is how high they lie

namespace {
struct Area {
  Vec2 low{1e9f}, high{-1e9f};
  void Take(const Area& other) {
    low = glm::min(low, other.low);
    high = glm::max(high, other.high);
  }
  bool Meets(const Area& other) const {
    constexpr float noticed = 1e-4f;
    return glm::all(glm::lessThan(glm::max(low, other.low) + noticed, glm::min(high, other.high)));
  }
};
struct Piece {
  explicit Piece(std::vector<Vec3> all) : corners(std::move(all)) {
    for (Vec3 corner : corners) area.Take({corner, corner});
  }
  std::vector<Vec3> corners;  // without a dent
  Area area;
};
struct Surface {
  std::vector<Piece> pieces;
  Area area;
};

// What lies on the side of a line to which `side` points, as far from its beginning as `from` or farther.
std::vector<Vec3> Beyond(const std::vector<Vec3>& corners, Vec2 side, float from) {
  std::vector<Vec3> left;
  for (size_t i = 0; i < corners.size(); ++i) {
    const Vec3 corner = corners[i], next = corners[(i + 1) % corners.size()];
    const float here = glm::dot(Vec2(corner), side) - from, there = glm::dot(Vec2(next), side) - from;
    if (here >= 0) left.push_back(corner);
    if (here * there < 0) left.push_back(glm::mix(corner, next, here / (here - there)));
  }
  return left.size() < 3 ? std::vector<Vec3>() : left;
}

Vec3 MiddleOf(const std::vector<Vec3>& corners) {
  Vec3 sum(0);
  for (Vec3 corner : corners) sum += corner;
  return sum / float(corners.size());
}
float HeightAt(const Piece& piece, Vec2 at) {
  const Vec3 a = piece.corners[0], up = glm::cross(piece.corners[1] - a, piece.corners[2] - a);
  return up.z == 0 ? a.z : a.z - glm::dot(Vec2(up), at - Vec2(a)) / up.z;
}

// Of what lies below a floor, or under water, only the rest is seen.
void TakeAway(std::vector<Piece>& pieces, const Piece& cover) {
  constexpr float thick = 1;  // metres: below a bridge there is more room, and somebody may stand there
  std::vector<Piece> seen;
  for (Piece& piece : pieces) {
    std::vector<Vec3> below = piece.area.Meets(cover.area) ? piece.corners : std::vector<Vec3>();
    std::vector<Piece> beside;
    const Vec2 middle(MiddleOf(cover.corners));
    for (size_t i = 0; i < cover.corners.size() && !below.empty(); ++i) {
      const Vec2 from(cover.corners[i]), way = Vec2(cover.corners[(i + 1) % cover.corners.size()]) - from;
      Vec2 inwards(-way.y, way.x);
      if (glm::dot(middle - from, inwards) < 0) inwards = -inwards;
      const float edge = glm::dot(from, inwards);
      if (auto out = Beyond(below, -inwards, -edge); !out.empty()) beside.emplace_back(std::move(out));
      below = Beyond(below, inwards, edge);
    }
    const Vec3 at = below.empty() ? Vec3(0) : MiddleOf(below);
    const float above = below.empty() ? 0 : HeightAt(cover, at) - at.z;
    if (above > 0 && above < thick) std::ranges::move(beside, std::back_inserter(seen));
    else seen.push_back(std::move(piece));
  }
  pieces = std::move(seen);
}
}  // namespace

void GroundPicture::Lay() {
  place_ = node->WorldMatrix();
  changes_ = Physics::Changes();
  const Bounds box = WorldBounds();
  const Mat4 toPicture = glm::inverse(place_);
  const float up = place_[2].y;  // what z is in height
  laid_->Clear();
  if (std::abs(up) < 0.5f) return;  // it doesn't lie
  std::vector<Surface> surfaces;
  for (auto& ground : Physics::Surfaces(box.Min(), box.Max(), Layer::Make({Layer::Terrain, Layer::Water}))) {
    Surface& surface = surfaces.emplace_back();
    for (size_t i = 0; i + 2 < ground.size(); i += 3) {
      if (glm::cross(ground[i + 1] - ground[i], ground[i + 2] - ground[i]).y <= 0) continue;  // seen from below
      std::vector<Vec3> corners;
      for (size_t corner = i; corner < i + 3; ++corner) corners.push_back(toPicture * Vec4(ground[corner], 1));
      for (Vec2 side : {Vec2(1, 0), Vec2(-1, 0), Vec2(0, 1), Vec2(0, -1)}) corners = Beyond(corners, side, -0.5f);
      if (corners.empty()) continue;
      for (Vec3& corner : corners) corner.z *= up;
      surface.area.Take(surface.pieces.emplace_back(std::move(corners)).area);
    }
  }
  Mesh& mesh = *laid_;
  for (const Surface& surface : surfaces)
    for (const Piece& whole : surface.pieces) {
      std::vector<Piece> seen{whole};
      for (const Surface& other : surfaces)
        if (&other != &surface && whole.area.Meets(other.area))
          for (const Piece& cover : other.pieces) if (whole.area.Meets(cover.area)) TakeAway(seen, cover);
      for (const Piece& piece : seen) {
        const uint32_t first = uint32_t(mesh.positions.size());
        for (Vec3 corner : piece.corners) {
          mesh.positions.push_back({corner.x, corner.y, corner.z / up});
          mesh.uvs.push_back(Vec2(corner) + 0.5f);
        }
        for (uint32_t corner = 2; corner < piece.corners.size(); ++corner)
          mesh.parts[0].insert(mesh.parts[0].end(), {first, first + corner - 1, first + corner});
      }
    }
  mesh.Changed();
}
