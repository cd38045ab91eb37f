#include "platform/draw/repeated_mesh.h"

#include "platform/draw/camera.h"
#include "platform/draw/sun_view.h"

REGISTER(RepeatedMesh);

void Parse(std::string_view text, RepeatedMesh::Spot& spot) {
  float* numbers[] = {&spot.position.x, &spot.position.y, &spot.position.z, &spot.turn, &spot.size};
  size_t index = 0;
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
  if (!mesh) return;
  for (const Spot& spot : spots) {
    Mat4 world = node->WorldMatrix() * PlaceOf(spot);
    placed_.push_back({world, mesh->bounds.Moved(world)});
    whole_ = placed_.size() == 1 ? placed_[0].bounds : whole_.With(placed_.back().bounds);
  }
}

void RepeatedMesh::AddItems(const Camera& camera, std::vector<DrawItem>& items) {
  if (!mesh) return;
  PlaceAll();
  const bool isSolid = thin_.empty() || SunView::Now() == SunView::Step::Taking;  // its shadow stays
  for (int part = 0; part < int(mesh->parts.size()); ++part) {
    const DrawItem pattern = ItemFor(camera, *mesh, part);
    for (const Placed& placed : placed_) {
      if (!camera.Sees(placed.bounds, node->layer)) continue;
      DrawItem item = pattern;
      item.world = placed.world;
      item.distance = glm::distance(camera.Eye(), placed.bounds.center);
      if (const Thin* thin = isSolid ? nullptr : ThinAt(size_t(&placed - placed_.data()))) {
        item.overrides = &thin->clear;
        items.push_back(item);
        item.overrides = &thin->kept;
      }
      items.push_back(item);
    }
  }
}

// ---- pieces in the way

static auto& everyone = *new std::vector<RepeatedMesh*>;
RepeatedMesh::RepeatedMesh() { everyone.push_back(this); }
RepeatedMesh::~RepeatedMesh() { std::erase(everyone, this); }

static bool Touch(const Bounds& a, const Bounds& b) {
  return glm::all(glm::lessThanEqual(glm::abs(a.center - b.center), a.extent + b.extent));
}
static bool IsBetween(Vec3 a, Vec3 b, Vec3 c, Vec3 eye, Vec3 way) {
  const Vec3 side = b - a, other = c - a, across = glm::cross(way, other), start = eye - a;
  const float area = glm::dot(side, across), u = glm::dot(start, across) / area;
  if (!(u >= 0 && u <= 1)) return false;  // also when the way runs along it
  const Vec3 turned = glm::cross(start, side);
  const float v = glm::dot(way, turned) / area, at = glm::dot(other, turned) / area;
  return v >= 0 && u + v <= 1 && at > 0 && at < 1;
}
bool IsBetween(const Mesh& mesh, Vec3 eye, Vec3 point) {
  const Bounds way = Bounds::Around({eye, point});
  if (!Touch(mesh.bounds, way)) return false;
  auto& at = mesh.positions;
  for (auto& part : mesh.parts)
    for (size_t i = 0; i + 2 < part.size(); i += 3)
      if (IsBetween(at[part[i]], at[part[i + 1]], at[part[i + 2]], eye, point - eye)) return true;
  return false;
}

std::vector<RepeatedMesh::Piece> RepeatedMesh::Between(Vec3 eye, std::span<const Vec3> points) {
  std::vector<Vec3> corners(points.begin(), points.end());
  corners.push_back(eye);
  const Bounds all = Bounds::Around(corners);
  std::vector<Piece> found;
  for (RepeatedMesh* repeated : everyone) {
    if (!repeated->IsRunning() || !repeated->mesh) continue;
    repeated->PlaceAll();
    if (!Touch(repeated->whole_, all)) continue;
    for (const Placed& placed : repeated->placed_) {
      if (!Touch(placed.bounds, all)) continue;
      const Mat4 inside = glm::inverse(placed.world);
      const Vec3 from = inside * Vec4(eye, 1);
      if (std::ranges::any_of(
              points, [&](Vec3 point) { return IsBetween(*repeated->mesh, from, inside * Vec4(point, 1)); }))
        found.push_back({repeated, size_t(&placed - repeated->placed_.data())});
    }
  }
  return found;
}

const RepeatedMesh::Thin* RepeatedMesh::ThinAt(size_t spot) const {
  auto found = std::ranges::find(thin_, spot, &Thin::spot);
  return found == thin_.end() ? nullptr : &*found;
}
void RepeatedMesh::SetThin(size_t spot, float share) {
  std::erase_if(thin_, [&](auto& thin) { return thin.spot == spot; });
  if (share <= 0) return;
  Thin& thin = thin_.emplace_back(Thin{.spot = spot});
  thin.clear.SetFloat("_Thin", share);
  thin.kept.SetFloat("_Kept", 1);
}
