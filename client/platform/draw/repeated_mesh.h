#pragma once
#include "platform/draw/renderer.h"

// Draws one mesh at many places that never move, such as the pines of a level. Each is left out
// where the camera does not see it, and each can get thin for itself.
class RepeatedMesh : public Renderer {
 public:
  struct Spot {  // in a sheet: "x y z turn size", the turn in degrees about y
    Vec3 position{0};
    float turn = 0, size = 1;
  };
  FIELD(Ref<Mesh>, mesh);
  FIELD(std::vector<Spot>, spots);  // in the node's space
  RepeatedMesh();
  ~RepeatedMesh() override;

  struct Piece {
    Ref<RepeatedMesh> mesh;
    size_t spot = 0;
    friend bool operator==(const Piece&, const Piece&) = default;
  };
  // Those of all shown ones that have a triangle between the eye and any of the points.
  static std::vector<Piece> Between(Vec3 eye, std::span<const Vec3> points);
  // From 0, solid, to 1. Its floors stay, and what is behind the player (see "World/Piece").
  void SetThin(size_t spot, float share);

  Bounds LocalBounds() const override;
  Bounds WorldBounds() const override { return PlaceAll(), whole_; }

 protected:
  void AddItems(const Camera& camera, std::vector<DrawItem>& items) override;

 private:
  struct Placed {
    Mat4 world;
    Bounds bounds;
  };
  struct Thin {
    size_t spot;
    ShaderValues clear, kept;  // it is drawn twice
  };
  const Thin* ThinAt(size_t spot) const;
  void PlaceAll() const;  // once for every placement of the node
  mutable std::vector<Placed> placed_;
  mutable Bounds whole_;
  mutable int stamp_ = -1;
  std::vector<Thin> thin_;
};
void Parse(std::string_view text, RepeatedMesh::Spot& spot);

// Whether a triangle of the mesh is, all in its own space; a figure's is taken as it was made, not as it moves.
bool IsBetween(const Mesh& mesh, Vec3 eye, Vec3 point);
