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

// Keeps what lies on the inner side of an edge of the picture.
static void Cut(std::vector<Vec3>& shape, int axis, float side) {
  static std::vector<Vec3> left;
  left.clear();
  for (size_t i = 0; i < shape.size(); ++i) {
    const Vec3 from = shape[i], to = shape[(i + 1) % shape.size()];
    const float inside = 0.5f - side * from[axis], next = 0.5f - side * to[axis];
    if (inside >= 0) left.push_back(from);
    if (inside * next < 0) left.push_back(glm::mix(from, to, inside / (inside - next)));
  }
  shape.swap(left);
}

void GroundPicture::Lay() {
  place_ = node->WorldMatrix();
  changes_ = Physics::Changes();
  Mesh& mesh = *laid_;
  mesh.Clear();
  const Bounds box = WorldBounds();
  const std::vector<Vec3> ground = Physics::Triangles(box.Min(), box.Max(), Layer::Make({Layer::Terrain, Layer::Water}));
  const Mat4 toPicture = glm::inverse(place_);
  std::vector<Vec3> shape;
  for (size_t i = 0; i + 2 < ground.size(); i += 3) {
    if (glm::cross(ground[i + 1] - ground[i], ground[i + 2] - ground[i]).y <= 0) continue;  // seen from below
    shape.clear();
    for (size_t corner = i; corner < i + 3; ++corner) shape.push_back(toPicture * Vec4(ground[corner], 1));
    for (int axis : {0, 1}) for (float side : {-1.0f, 1.0f}) Cut(shape, axis, side);
    const uint32_t first = uint32_t(mesh.positions.size());
    for (Vec3 corner : shape) {
      mesh.positions.push_back(corner);
      mesh.uvs.push_back(Vec2(corner) + 0.5f);
      mesh.uvs2.push_back({1, 0});
    }
    for (uint32_t corner = 2; corner < shape.size(); ++corner)
      mesh.parts[0].insert(mesh.parts[0].end(), {first, first + corner - 1, first + corner});
  }
  mesh.Changed();
}
