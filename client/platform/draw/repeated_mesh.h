#pragma once
#include "platform/draw/renderer.h"

// Draws one mesh at many fixed places, such as the pines of a level. Copies outside the camera's view are skipped.
class RepeatedMesh : public Renderer {
 public:
  struct Spot {  // in a sheet: "x y z turn size"; turn is in degrees around y
    Vec3 position{0};
    float turn = 0, size = 1;
  };
  FIELD(Ref<Mesh>, mesh);
  FIELD(std::vector<Spot>, spots);  // in node space
  Bounds LocalBounds() const override;
  Bounds WorldBounds() const override { return PlaceAll(), whole_; }

 protected:
  void AddItems(const Camera& camera, std::vector<DrawItem>& items) override;

 private:
  struct Placed {
    Mat4 world;
    Bounds bounds;
  };
  void PlaceAll() const;  // computed again only when the node has moved
  mutable std::vector<Placed> placed_;
  mutable Bounds whole_;
  mutable int stamp_ = -1;
};
void Parse(std::string_view text, RepeatedMesh::Spot& spot);
