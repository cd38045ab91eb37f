/*
 * Chooses the cells to keep loaded around the player's cell, under two schemes, and says when the
 * rest may go. Both append to `wanted` without clearing it and leave out `cell` itself. A negative
 * index from the manager means there is no such cell.
 */
#include "scenes/streaming/scene_trunk_policy.h"

#include "scenes/streaming/scene_trunk_mgr.h"

void SceneTrunkNinePolicy::CalcSignificantIndicies(int cell, Vec3 inside, std::vector<int>& wanted) const {
  const SceneTrunkMgr& cells = *sceneTrunkMgr_;
  auto want = [&](int index) {
    if (index >= 0) wanted.push_back(index);
  };
  want(cells.GetTopTrunkIndex(cell));
  want(cells.GetRightTrunkIndex(cell));
  want(cells.GetBottomTrunkIndex(cell));
  for (int side : {cells.GetLeftTrunkIndex(cell), cells.GetRightTrunkIndex(cell)}) {
    if (side < 0) continue;
    // The right neighbour was added above, so only the left one, whose index is lower, is added
    // here.
    if (side < cell) want(side);
    want(cells.GetTopTrunkIndex(side));
    want(cells.GetBottomTrunkIndex(side));
  }

  const int column = cell % cells.width, row = cell / cells.width;
  const float end = float(cells.trunkSize) - preloadThreshold;
  if (inside.x < preloadThreshold) {
    // The column check keeps the index in its row: with width 10, cell 21 minus 2 would be 19, in
    // the row below.
    if (column >= 2) want(cell - 2);
  } else if (inside.x > end && column + 2 < cells.width) want(cell + 2);
  if (inside.z < preloadThreshold) {
    if (row >= 2) want(cell - 2 * cells.width);
  } else if (inside.z > end && row + 2 < cells.depth) want(cell + 2 * cells.width);
}

bool SceneTrunkNinePolicy::CanUnloadInsignificant(Vec3 inside) const {
  auto isDeep = [&](float at) {
    // With the default thresholds, a player 20 to 40 from a border neither requests the farther
    // cell nor permits unloading, so small movements don't load and drop it repeatedly.
    return at > unloadThreshold && at < float(sceneTrunkMgr_->trunkSize) - unloadThreshold;
  };
  return isDeep(inside.x) && isDeep(inside.z);
}

void SceneTrunkFourPolicy::CalcSignificantIndicies(int cell, Vec3 inside, std::vector<int>& wanted) const {
  const SceneTrunkMgr& cells = *sceneTrunkMgr_;
  const float half = float(cells.trunkSize) / 2;
  auto beside = [&](int index) {
    return inside.x >= half ? cells.GetRightTrunkIndex(index) : cells.GetLeftTrunkIndex(index);
  };
  // With size 100, a player at x 70, z 20 gets the right cell, the bottom cell and the bottom
  // cell's right neighbour.
  const int vertical = inside.z >= half ? cells.GetTopTrunkIndex(cell) : cells.GetBottomTrunkIndex(cell);
  if (beside(cell) >= 0) wanted.push_back(beside(cell));
  if (vertical < 0) return;
  wanted.push_back(vertical);
  if (beside(vertical) >= 0) wanted.push_back(beside(vertical));
}

bool SceneTrunkFourPolicy::CanUnloadInsignificant(Vec3 inside) const {
  const float half = float(sceneTrunkMgr_->trunkSize) / 2;
  // The choice of cells flips at the middle lines, so unloading waits until the player is clear of
  // both.
  auto isAside = [&](float at) { return std::abs(at - half) > preloadThreshold; };
  return isAside(inside.x) && isAside(inside.z);
}
