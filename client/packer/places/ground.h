#pragma once
#include "packer/places/place.h"
#include "platform/draw/mesh.h"
#include "platform/nav/nav_mesh.h"

// The ground of a place while it is packed: who stands on it, what is dark below them, where one
// can walk. All points are those of the place.
class Ground {
 public:
  explicit Ground(float size) : cells_(size_t(size / step) + 1), buckets_(cells_ * cells_) {}
  void Add(const Mesh& mesh, Vec3 offset);
  std::optional<float> HeightAt(float x, float z) const;

  // Soft dark spots below the pieces, laid along the ground; only those whose middle lies in the area.
  Ref<Mesh> Shadows(const std::map<std::string, Piece>& kit, const std::vector<Place::Pieces>& pieces, Box2 area) const;

  WalkGround ForWalking(const struct Solids& solids, float wade) const;  // without what is deeper than `wade`

 private:
  static constexpr float step = 2;  // metres; triangles are looked up by squares of that size
  struct Triangle {
    Vec3 a, b, c;
  };
  void AddShadow(Mesh& mesh, const Mat4& place, const Piece::Area& area) const;

  size_t cells_;
  std::vector<std::vector<int>> buckets_;
  std::vector<Triangle> triangles_;
};

// What pieces hold up and what they keep out.
struct Solids {
  std::vector<Vec3> floors;  // three corners a triangle
  std::vector<WalkGround::Block> blocks;
  Solids(const std::map<std::string, Piece>& kit, const std::vector<Place::Pieces>& pieces);
  Ref<Mesh> FloorMesh() const;
  Ref<Mesh> WallMesh(bool wide) const;  // a box for each block that a camera cannot look round, or for each other one
};

Mat4 PlaceOf(const RepeatedMesh::Spot& spot);
