/*
 * Keeps the ground cells around the agent loaded. Each update finds the agent's cell, asks the
 * policy which others matter, requests them all and, when allowed, unloads the rest. An index
 * moves from `loadingTrunks_` to `loadedTrunks_`, then to `cachedTrunkIndices_` while its ground
 * is hidden, and from there back to loaded or out through Forget.
 */
#include "scenes/streaming/scene_trunk_mgr.h"

#include <algorithm>

REGISTER(SceneTrunkMgr);

void Parse(std::string_view text, SceneTrunkDataEntry& entry) {
  auto parts = Split(text, ' ');
  // Missing parts become empty. A cell without a bundle or level name counts as loaded but has no
  // ground.
  parts.resize(4);
  entry = {ParseInt(parts[0]), ParseInt(parts[1]), std::string(parts[2]), std::string(parts[3])};
}

static bool Holds(const std::vector<int>& cells, int cell) { return std::ranges::find(cells, cell) != cells.end(); }

bool SceneTrunkMgr::IsNeighbour(int a, int b) const {
  // `b` is checked first because the edge functions return -1, which would otherwise match at an
  // edge. Diagonal cells aren't neighbours.
  return b == a ||
      (b >= 0 &&
          (b == GetTopTrunkIndex(a) || b == GetRightTrunkIndex(a) || b == GetBottomTrunkIndex(a) ||
              b == GetLeftTrunkIndex(a)));
}

void SceneTrunkMgr::OnFirstFrame() {
  origin_ = node->Position();
  runtimeData_.resize(size_t(std::max(0, width * depth)));
  for (auto& entry : entries)
    if (entry.x >= 0 && entry.x < width && entry.z >= 0 && entry.z < depth)
      runtimeData_[size_t(entry.x + entry.z * width)].data = entry;
  loadPolicy_->Setup(this);
}

void SceneTrunkMgr::OnUpdate() {
  if (!target_ || runtimeData_.empty()) return;
  timer_ += FrameClock::FrameTime();
  if (updateInterval > 0 && timer_ <= updateInterval) return;
  timer_ = 0;
  UpdateAgentPos(target_->Position());
}

void SceneTrunkMgr::UpdateAgentPos(Vec3 position) {
  Vec3 inside = position - origin_;
  const float size = float(trunkSize);
  // With cells of 100 metres and a width of 4, (250, 130) from the origin is column 2, row 1, so
  // cell 6, and `inside` becomes (50, 30). A position outside the grid counts for the nearest edge
  // cell.
  const int column = std::clamp(int(std::floor(inside.x / size)), 0, width - 1),
            row = std::clamp(int(std::floor(inside.z / size)), 0, depth - 1);
  inside -= Vec3(float(column) * size, 0, float(row) * size);
  const int cell = column + row * width;
  // True for the first cell and for a step to a side neighbour. After a longer jump, the policy
  // alone decides about unloading.
  const bool moved = cell != curTrunkIndex_ && (curTrunkIndex_ == -1 || IsNeighbour(cell, curTrunkIndex_));
  curTrunkIndex_ = cell;

  significantTrunks_ = {cell};
  loadPolicy_->CalcSignificantIndicies(cell, inside, significantTrunks_);
  for (int wanted : significantTrunks_) LoadTrunk(wanted);

  const bool mayUnload = moved || loadPolicy_->CanUnloadInsignificant(inside);
  // Unloads on the first update that allows it, then not again until an update has refused it.
  if (mayUnload && dirtyFlag_) UnloadInsignificantTrunks();
  dirtyFlag_ = !mayUnload;
}

// ---- loading cells

void SceneTrunkMgr::LoadTrunk(int index) {
  auto& cell = runtimeData_[size_t(index)];
  if (!cell.data || Holds(loadedTrunks_, index) || Holds(loadingTrunks_, index)) return;
  if (cell.terrainObj) {
    std::erase(cachedTrunkIndices_, index);
    cell.terrainObj->SetActive(true);
    return loadedTrunks_.push_back(index);
  }
  // The index must be listed before the routine starts, because the routine drops a level whose
  // cell isn't in the list.
  loadingTrunks_.push_back(index);
  if (!cell.load) StartRoutine(LoadTerrainTrunk(index));  // otherwise it is still loading since the last request
}

Routine SceneTrunkMgr::LoadTerrainTrunk(int index) {
  // This reference stays valid across the waits because `runtimeData_` is sized once, in
  // OnFirstFrame.
  auto& cell = runtimeData_[size_t(index)];
  if (!cell.data->trunkBundlePath.empty() && !cell.data->trunkName.empty()) {
    cell.load = AssetLoadManager::LoadLevelAsync(cell.data->trunkBundlePath, cell.data->trunkName, true);
    while (!cell.load->IsDone()) co_await NextFrame();
    if (!Holds(loadingTrunks_, index)) {  // it isn't needed any more
      Forget(cell);
      co_return;
    }
    cell.terrainObj = Scene::Find(Format("/Terrain_{0}_{1}", {cell.data->x, cell.data->z}));
    cell.terrain = cell.terrainObj ? cell.terrainObj->GetBelow<TerrainTile>() : nullptr;
  }
  std::erase(loadingTrunks_, index);
  loadedTrunks_.push_back(index);
  RefreshLodRelation();
}

void SceneTrunkMgr::RefreshLodRelation() {
  auto tileOf = [&](int index) { return index >= 0 ? runtimeData_[size_t(index)].terrain : nullptr; };
  // A new tile also changes the neighbours of the tiles beside it, so all loaded ones are set
  // again.
  for (int index : loadedTrunks_)
    if (Ref<TerrainTile> tile = tileOf(index))
      tile->SetNeighbors({tileOf(GetLeftTrunkIndex(index)), tileOf(GetTopTrunkIndex(index)),
          tileOf(GetRightTrunkIndex(index)), tileOf(GetBottomTrunkIndex(index))});
}

// ---- removing cells

void SceneTrunkMgr::UnloadInsignificantTrunks() {
  // A copy, because UnloadTrunk erases from the list.
  const std::vector<int> loaded = loadedTrunks_;
  for (auto it = loaded.rbegin(); it != loaded.rend(); ++it)
    if (!Holds(significantTrunks_, *it)) UnloadTrunk(*it);
  // Cells still loading only leave the list. Their routine forgets them when the load is done,
  // unless LoadTrunk has listed them again.
  std::erase_if(loadingTrunks_, [&](int cell) { return !Holds(significantTrunks_, cell); });
}

void SceneTrunkMgr::UnloadTrunk(int index) {
  // Makes room before hiding another cell: with 7, 3, 9, 2 hidden, unloading 5 forgets 2 and
  // leaves 5, 7, 3, 9.
  for (; cachedTrunkIndices_.size() >= TRUNK_CACHE_NUM; cachedTrunkIndices_.pop_back())
    Forget(runtimeData_[size_t(cachedTrunkIndices_.back())]);
  std::erase(loadedTrunks_, index);
  auto& cell = runtimeData_[size_t(index)];
  if (!cell.terrainObj) return Forget(cell);
  cell.terrainObj->SetActive(false);
  cachedTrunkIndices_.insert(cachedTrunkIndices_.begin(), index);
}

// Keeps `data`, so the cell can be loaded again later.
void SceneTrunkMgr::Forget(RuntimeSceneTrunkDataEntry& cell) {
  if (cell.load && cell.load->IsLoaded()) Levels::Unload(cell.data->trunkName);
  if (cell.load) cell.load->Unload();
  cell.load = nullptr;
  cell.terrainObj = nullptr;
  cell.terrain = nullptr;
}

void SceneTrunkMgr::OnDestroy() {  // the levels themselves end with the scene
  for (auto& cell : runtimeData_)
    if (cell.load) cell.load->Unload();
}
