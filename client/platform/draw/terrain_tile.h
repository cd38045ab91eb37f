#pragma once
#include "platform/draw/renderer.h"

// The ground of one square of a large world. Where no neighbour goes on, its edge falls off steeply, so
// that nobody looks below the land; where one does, they meet without a seam.
class TerrainTile : public MeshRenderer {
 public:
  using Neighbours = std::array<Ref<TerrainTile>, 4>;  // left, top, right, bottom; top is towards +z
  void SetNeighbors(Neighbours neighbours) { neighbours_ = std::move(neighbours); }

 protected:
  void AddItems(const Camera& camera, std::vector<DrawItem>& items) override;

 private:
  void MakeEdges();
  Neighbours neighbours_;
  std::array<Ref<Mesh>, 4> edges_;  // in the same order, of the mesh that has this one's version
  int madeOf_ = 0;
};
