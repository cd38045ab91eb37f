#include "effects/ground_picture.h"

#include "core/helpers/layer.h"
#include "effects/seen_ground.h"
#include "platform/physics/physics.h"

REGISTER(GroundPicture);

static constexpr float wide = 3;   // in metres; there are many smaller ones, and they hardly sink into the ground
// The height that it covers up and down, so that attacks on a bridge also show below it.
static constexpr float deep = 20;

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
  constexpr float step = 0.4f;  // in metres; while a player aims and walks, the picture only moves along until then
  Mat4 moved = place_;
  moved[3] = place[3];
  if (moved != place || glm::distance(place[3], place_[3]) > step || changes_ != Physics::Changes()) Lay();
  return laid_->positions.empty() ? *mesh : *laid_;
}

void GroundPicture::Lay() {
  place_ = node->WorldMatrix();
  changes_ = Physics::Changes();
  laid_->Clear();
  const float up = place_[2].y;      // the vertical part of the picture's z axis
  if (std::abs(up) < 0.5f) return;  // it isn't lying on the ground
  const Bounds box = WorldBounds();
  const Mat4 toPicture = glm::inverse(place_);
  std::vector<std::vector<Vec3>> grounds;
  for (auto& ground : Physics::Surfaces(box.Min(), box.Max(), Layer::Make({Layer::Terrain, Layer::Water}))) {
    auto& triangles = grounds.emplace_back();
    for (size_t i = 0; i + 2 < ground.size(); i += 3) {
      if (glm::cross(ground[i + 1] - ground[i], ground[i + 2] - ground[i]).y <= 0) continue;  // it faces down
      for (size_t corner = i; corner < i + 3; ++corner) {
        triangles.push_back(toPicture * Vec4(ground[corner], 1));
        triangles.back().z *= up;
      }
    }
  }
  Mesh& mesh = *laid_;
  for (auto& piece : SeenFromAbove(grounds)) {
    const uint32_t first = uint32_t(mesh.positions.size());
    for (Vec3 corner : piece) {
      mesh.positions.push_back({corner.x, corner.y, corner.z / up});
      mesh.uvs.push_back(Vec2(corner) + 0.5f);
    }
    for (uint32_t corner = 2; corner < piece.size(); ++corner)
      mesh.parts[0].insert(mesh.parts[0].end(), {first, first + corner - 1, first + corner});
  }
  mesh.Changed();
}
