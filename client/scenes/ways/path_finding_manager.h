#pragma once
#include <vector>

#include "platform/nav/navigation.h"
#include "platform/scene/manager.h"

// Where one can walk in this scene, for everyone who leads somebody somewhere.
class PathFindingManager : public ManagerTemplate<PathFindingManager> {
 public:
  // The turns of a way that leads all the way, start and end included; otherwise false and an empty list.
  static bool CalculatePath(Vec3 sourcePosition, Vec3 targetPosition, std::vector<Vec3>& path);
  static bool CanCalculatePath(Vec3 sourcePosition, Vec3 targetPosition);

  // The nearest point that can be walked on; false, and the same point, when none is so near.
  static bool SamplePosition(Vec3 sourcePosition, Vec3& resultPos, float maxDistance);

 private:
  NavPath navPath_;  // shared by all questions, so that none of them allocates
};
