#pragma once
#include "platform/draw/renderer.h"

// A picture that lies on the ground, a metre wide before its node makes it larger. What is wide follows slopes, bridges
// and platforms, and lies on water: it is cut out of their triangles, anew whenever it or they have changed.
class GroundPicture : public MeshRenderer {
 public:
  Bounds LocalBounds() const override;
  const Mesh& Shape();  // as it lies now, in the node's space

 protected:
  void AddItems(const Camera& camera, std::vector<DrawItem>& items) override;

 private:
  void Lay();
  const Ref<Mesh> laid_ = New<Mesh>();  // empty where there is no ground
  Mat4 place_{0};  // of the node, and
  int changes_ = 0;  // the state of the ground, when it was laid
};
