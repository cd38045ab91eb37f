#pragma once
#include "platform/draw/renderer.h"

// A picture that lies on the ground, one metre wide before its node scales it. Wide pictures follow slopes, bridges,
// platforms and water. They are cut out of the triangles of the ground again when either changes.
class GroundPicture : public MeshRenderer {
 public:
  Bounds LocalBounds() const override;
  const Mesh& Shape();  // the current shape, in the space of the node

 protected:
  void AddItems(const Camera& camera, std::vector<DrawItem>& items) override;

 private:
  void Lay();
  const Ref<Mesh> laid_ = New<Mesh>();  // empty if there is no ground
  Mat4 place_{0};  // the node's position when the shape was made
  int changes_ = 0;  // the state of the ground when the shape was made
};
