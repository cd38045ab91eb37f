#pragma once
#include "core/assets/asset_load_manager.h"
#include "platform/draw/terrain_tile.h"
#include "scenes/streaming/scene_trunk_policy.h"

// One cell of a level's ground, as a small level of its own. At its top stands "/Terrain_X_Z".
struct SceneTrunkDataEntry {
  int x = 0, z = 0;  // column along x, row along z
  std::string trunkBundlePath, trunkName;
};
void Parse(std::string_view text, SceneTrunkDataEntry& entry);  // "x z bundle level"

// The ground of a large level comes and goes around the player, cell by cell. This stands on a node of
// the level, at the corner of its first cell, and does nothing before it has been told whom to follow.
//
// Cells that were left stay hidden for a while, in case the player turns back; their bundles close with
// them. One that cannot be loaded stays empty.
class SceneTrunkMgr : public Component {
 public:
  static constexpr const char* Tag = "SceneTrunkMgr";
  static constexpr size_t TRUNK_CACHE_NUM = 4;

  FIELD(int, width);      // columns
  FIELD(int, depth);      // rows
  FIELD(int, trunkSize);  // metres
  FIELD(std::vector<SceneTrunkDataEntry>, entries);
  FIELD(float, updateInterval);  // seconds; 0: every frame

  void SetAgent(Ref<Node> agent) { target_ = std::move(agent); }
  bool HasLoadingTrunk() const { return !loadingTrunks_.empty(); }
  const std::vector<int>& LoadedTrunks() const { return loadedTrunks_; }  // by index: x + z * width

  // Of a cell by its index; -1 beyond the edge.
  int GetLeftTrunkIndex(int cell) const { return cell % width > 0 ? cell - 1 : -1; }
  int GetRightTrunkIndex(int cell) const { return cell % width + 1 < width ? cell + 1 : -1; }
  int GetTopTrunkIndex(int cell) const { return cell / width + 1 < depth ? cell + width : -1; }
  int GetBottomTrunkIndex(int cell) const { return cell / width > 0 ? cell - width : -1; }
  bool IsNeighbour(int a, int b) const;  // or the same

 private:
  struct RuntimeSceneTrunkDataEntry {
    std::optional<SceneTrunkDataEntry> data;  // none: there is no such cell
    Ref<AssetBundleLoadLevelOperation> load;  // from the asking until the cell has gone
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
  std::vector<int> cachedTrunkIndices_;  // hidden, the latest first
  bool dirtyFlag_ = true;                // those that are left may go
  Ref<ISceneTrunkPolicy> loadPolicy_ = New<SceneTrunkNinePolicy>();
};
