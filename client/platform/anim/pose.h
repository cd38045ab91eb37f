#pragma once
#include <vector>

#include "base/math.h"

// Where one bone stands, seen from the bone above it.
struct BonePlace {
  Vec3 position{0};
  Quat rotation{1, 0, 0, 0};
  Vec3 scale{1};
};

// The places of a figure's bones, in the figure's own order.
using Pose = std::vector<BonePlace>;

BonePlace Mix(const BonePlace& from, const BonePlace& to, float share);  // 0: from, 1: to
void MixInto(Pose& pose, const Pose& other, float share);
// Adds a movement that was written as a difference from a pose at rest.
void AddTo(Pose& pose, const Pose& difference, float share);
// The way round that is shorter; good for the small steps between keys and poses.
Quat MixTurns(Quat from, Quat to, float share);
