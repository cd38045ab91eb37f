#pragma once
#include "core/assets/asset_load_manager.h"
#include "platform/draw/terrain_tile.h"
#include "scenes/streaming/scene_trunk_policy.h"

// A cell of a level's ground. Each cell is a small level with the top node "/Terrain_X_Z".
struct SceneTrunkDataEntry {
  int x = 0, z = 0;  // the column along x, and the row along z
  std::string trunkBundlePath, trunkName;
};
void Parse(std::string_view text, SceneTrunkDataEntry& entry);  // reads "x z bundle level"

// Loads and removes the ground of a large level around the player, cell by cell. Add it to a node at the corner of the
// first cell. It does nothing before SetAgent is called.
//
// Cells that the player has left stay hidden for a while, in case the player returns. Their bundles close when they are
// removed. Cells that can't be loaded stay empty.
class SceneTrunkMgr : public Component {
 public:
  static constexpr const char* Tag = "SceneTrunkMgr";
  static constexpr size_t TRUNK_CACHE_NUM = 4;

  FIELD(int, width);  // in columns
  FIELD(int, depth);  // in rows
  FIELD(int, trunkSize);  // in metres
  FIELD(std::vector<SceneTrunkDataEntry>, entries);
  FIELD(float, updateInterval);  // in seconds; 0: every frame

  void SetAgent(Ref<Node> agent) { target_ = std::move(agent); }
  bool HasLoadingTrunk() const { return !loadingTrunks_.empty(); }
  const std::vector<int>& LoadedTrunks() const { return loadedTrunks_; }  // cells by index: x + z * width

  // The neighbour of a cell, as an index; -1 beyond the edge.
  int GetLeftTrunkIndex(int cell) const { return cell % width > 0 ? cell - 1 : -1; }
  int GetRightTrunkIndex(int cell) const { return cell % width + 1 < width ? cell + 1 : -1; }
  int GetTopTrunkIndex(int cell) const { return cell / width + 1 < depth ? cell + width : -1; }
  int GetBottomTrunkIndex(int cell) const { return cell / width > 0 ? cell - width : -1; }
  bool IsNeighbour(int a, int b) const;  // also true for the same cell

 private:
  struct RuntimeSceneTrunkDataEntry {
    std::optional<SceneTrunkDataEntry> data;  // none: there is no such cell
    Ref<AssetBundleLoadLevelOperation> load;  // from the request until the cell is removed
    Ref<Node> terrainObj;
    Ref<TerrainTile> terrain;
  };
  void OnCreate() override { node->tag = Tag; }
  void OnFirstFrame() override;
  void OnUpdate() override;
  void OnDestroy() override;
  void UpdateAgentPos(Vec3 position);
  void LoadTrunk(int cell);
  Routine LoadTerrainTrunk(int cell);
  void UnloadInsignificantTrunks();
  void UnloadTrunk(int cell);
  void Forget(RuntimeSceneTrunkDataEntry& cell);
  void RefreshLodRelation();

  Vec3 origin_{0};
  float timer_ = 0;
  Ref<Node> target_;
  std::vector<RuntimeSceneTrunkDataEntry> runtimeData_;
  int curTrunkIndex_ = -1;
  std::vector<int> loadedTrunks_, loadingTrunks_, significantTrunks_;
  std::vector<int> cachedTrunkIndices_;  // hidden cells, the latest first
  bool dirtyFlag_ = true;  // cells that the player has left may be removed
  Ref<ISceneTrunkPolicy> loadPolicy_ = New<SceneTrunkNinePolicy>();
};
