#pragma once
#include <vector>

#include "platform/nav/navigation.h"
#include "platform/scene/manager.h"

// Finds walkable paths in the current scene.
class PathFindingManager : public ManagerTemplate<PathFindingManager> {
 public:
  // Returns true and the corners of the path, with start and end. Returns false and an empty list if the target can't
  // be reached.
  static bool CalculatePath(Vec3 sourcePosition, Vec3 targetPosition, std::vector<Vec3>& path);
  static bool CanCalculatePath(Vec3 sourcePosition, Vec3 targetPosition);

  // Finds the nearest walkable point. Returns false and the same point if there is none within `maxDistance`.
  static bool SamplePosition(Vec3 sourcePosition, Vec3& resultPos, float maxDistance);

 private:
  NavPath navPath_;  // shared by all requests to avoid allocations
};
