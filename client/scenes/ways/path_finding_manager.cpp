/*
 * Answers path and position requests through Navigation. Each path search overwrites the one
 * shared NavPath, so CalculatePath copies the corners out at once.
 */
#include "scenes/ways/path_finding_manager.h"

REGISTER(PathFindingManager);

bool PathFindingManager::CanCalculatePath(Vec3 sourcePosition, Vec3 targetPosition) {
  NavPath& path = Instance()->navPath_;
  // A path that was found but isn't Complete counts as unreachable.
  return Navigation::FindPath(sourcePosition, targetPosition, path) && path.status == NavPath::Status::Complete;
}

bool PathFindingManager::CalculatePath(Vec3 sourcePosition, Vec3 targetPosition, std::vector<Vec3>& path) {
  path.clear();
  if (!CanCalculatePath(sourcePosition, targetPosition)) return false;
  const auto corners = Instance()->navPath_.Corners();
  path.assign(corners.begin(), corners.end());
  return true;
}

bool PathFindingManager::SamplePosition(Vec3 sourcePosition, Vec3& resultPos, float maxDistance) {
  const auto found = Navigation::Nearest(sourcePosition, maxDistance);
  // The result is written on failure too, so callers must check the return value.
  resultPos = found.value_or(sourcePosition);
  return found.has_value();
}
