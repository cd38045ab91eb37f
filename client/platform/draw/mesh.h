#pragma once
#include <cstdint>
#include <vector>

#include "base/math.h"
#include "platform/assets/asset.h"

struct Bounds {
  Vec3 center{0}, extent{0};  // extent: half the size
  Vec3 Min() const { return center - extent; }
  Vec3 Max() const { return center + extent; }
  static Bounds Around(const std::vector<Vec3>& points);
  Bounds Moved(const Mat4& matrix) const;  // the box around this box after moving it by `matrix`
  Bounds With(const Bounds& other) const;  // the box around both
};

// A mesh of triangles. Each list is either empty or as long as `positions`. Seen from the front, the corners of a
// triangle run clockwise (cross(b - a, c - a) points outwards).
class Mesh : public Asset {
 public:
  std::vector<Vec3> positions, normals;
  std::vector<Vec2> uvs, uvs2;
  std::vector<uint32_t> colors;  // 0xAABBGGRR
  std::vector<uint32_t> bones;   // four indices, one byte each
  std::vector<Vec4> weights;
  std::vector<std::vector<uint32_t>> parts{1};  // the corners of triangles; each part has its own material
  std::vector<Mat4> bindPoses;  // for skinned meshes: from mesh space to each bone
  bool hasFacets = false;  // each triangle takes its normal and colour from its last corner, see facets.h
  Bounds bounds;

  Ref<Mesh> coarse;  // the same with fewer triangles, for when it looks small; may have a coarser one itself
  float change = 0;  // for a coarse mesh: its largest distance from the finest one, in metres

  void Clear();
  void Changed() { ++version; }  // call it after changing the lists
  void FitBounds() { bounds = Bounds::Around(positions); }
  int version = 1;
  void Load(std::string data) override;  // `data` is what Save returned
  static std::string Save(const Mesh& mesh);  // for the packer

 private:
  void LoadLists(std::string_view data);
  std::string SaveLists() const;
};

inline uint32_t PackColor(Color c) {
  auto byte = [](float v) { return uint32_t(glm::clamp(v, 0.0f, 1.0f) * 255 + 0.5f); };
  return byte(c.r) | byte(c.g) << 8 | byte(c.b) << 16 | byte(c.a) << 24;
}
