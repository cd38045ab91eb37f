#pragma once
#include "packer/places/ground.h"

// The place of a cutscene, to convert the points of its text. "61,88" is on the ground, a floor or the water;
// "61,88,2.5" is 2.5 m above it. If the cutscene names a place, points are metres in its layout. Otherwise they are
// metres to the right and ahead of where the cutscene is played.
class ShowGround {
 public:
  ShowGround() = default;
  ShowGround(NewBundle& bundle, const std::string& place);

  Vec3 Point(Vec3 written) const;  // `written` is x and z as on the map, then the height
  float Turn(float written) const { return ground_ ? 180 - written : written; }
  bool IsFree(Vec3 point, float room) const;  // true if it is neither in the ground nor in a wall

 private:
  std::optional<float> HeightAt(float x, float z) const;
  float size_ = 0;
  std::shared_ptr<Ground> ground_, floors_;
  std::vector<WalkGround::Block> walls_;
};
