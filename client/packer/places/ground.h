#pragma once
#include "packer/places/place.h"
#include "platform/draw/mesh.h"
#include "platform/nav/nav_mesh.h"

// The ground of a place, for the packer: its height, the shadows on it, and where players can walk. All points are in
// the place's space.
class Ground {
 public:
  explicit Ground(float size) : cells_(size_t(size / step) + 1), buckets_(cells_ * cells_) {}
  void Add(const Mesh& mesh, Vec3 offset);
  std::optional<float> HeightAt(float x, float z) const;

  // Returns soft shadows below the pieces, on the ground. Only for pieces whose middle is inside `area`.
  Ref<Mesh> Shadows(const std::map<std::string, Piece>& kit, const std::vector<Place::Pieces>& pieces, Box2 area) const;

  WalkGround ForWalking(const struct Solids& solids, float wade) const;  // leaves out water deeper than `wade`

 private:
  static constexpr float step = 2;  // in metres; triangles are looked up by squares of this size
  struct Triangle {
    Vec3 a, b, c;
  };
  void AddShadow(Mesh& mesh, const Mat4& place, const Piece::Area& area) const;

  size_t cells_;
  std::vector<std::vector<int>> buckets_;
  std::vector<Triangle> triangles_;
};

// The floors and obstacles of the pieces.
struct Solids {
  std::vector<Vec3> floors;  // three corners per triangle
  std::vector<WalkGround::Block> blocks;
  Solids(const std::map<std::string, Piece>& kit, const std::vector<Place::Pieces>& pieces);
  Ref<Mesh> FloorMesh() const;
  // A box per obstacle; `wide`: those that block the camera, otherwise only the others.
  Ref<Mesh> WallMesh(bool wide) const;
};

Mat4 PlaceOf(const RepeatedMesh::Spot& spot);
