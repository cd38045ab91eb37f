#pragma once
#include "platform/draw/renderer.h"

// The ground of one square of a large world. At a side without a neighbour, a steep edge keeps players from seeing
// below the ground. Neighbours meet without a seam.
class TerrainTile : public MeshRenderer {
 public:
  using Neighbours = std::array<Ref<TerrainTile>, 4>;  // left, top, right, bottom; top is towards +z
  void SetNeighbors(Neighbours neighbours) { neighbours_ = std::move(neighbours); }

 protected:
  void AddItems(const Camera& camera, std::vector<DrawItem>& items) override;

 private:
  void MakeEdges();
  Neighbours neighbours_;
  std::array<Ref<Mesh>, 4> edges_;  // in the same order; made for version `madeOf_` of the mesh
  int madeOf_ = 0;
};
