#pragma once
#include <vector>

#include "base/math.h"

// The place of a bone, relative to its parent bone.
struct BonePlace {
  Vec3 position{0};
  Quat rotation{1, 0, 0, 0};
  Vec3 scale{1};
};

// The places of all bones of a figure, in the figure's own order.
using Pose = std::vector<BonePlace>;

BonePlace Mix(const BonePlace& from, const BonePlace& to, float share);  // `share` 0 is `from`, 1 is `to`
void MixInto(Pose& pose, const Pose& other, float share);
// Adds a movement that is stored as a difference from the pose at rest.
void AddTo(Pose& pose, const Pose& difference, float share);
// Turns the shorter way. Meant for the small steps between keys and poses.
Quat MixTurns(Quat from, Quat to, float share);
