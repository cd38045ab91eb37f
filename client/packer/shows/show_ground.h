#pragma once
#include "packer/places/ground.h"

// Where a cut-scene takes place, for the points of its text. "61,88" is where somebody stands: on the ground, a
// floor or the water; "61,88,2.5" is so high above it. With a place these are the metres of its layout, without
// one they count from wherever the scene is shown: to the right, and ahead.
class ShowGround {
 public:
  ShowGround() = default;
  ShowGround(NewBundle& bundle, const std::string& place);

  Vec3 Point(Vec3 written) const;  // across, down the map, above
  float Turn(float written) const { return ground_ ? 180 - written : written; }
  bool IsFree(Vec3 point, float room) const;  // neither below the ground nor in a wall

 private:
  std::optional<float> HeightAt(float x, float z) const;
  float size_ = 0;
  std::shared_ptr<Ground> ground_, floors_;
  std::vector<WalkGround::Block> walls_;
};
