#pragma once
#include <set>

#include "core/assets/asset_load_manager.h"
#include "core/game_event_manager.h"
#include "tables/scene_goods.h"

// Adds decorations to scenes that have a table of them. Those near the player are loaded, and stay until the scene
// ends. Missing ones are skipped.
class SceneGoodsManager : public ManagerTemplate<SceneGoodsManager> {
 public:
  void SetAgent(Ref<Node> agent) { agent_ = std::move(agent); }  // decorations are loaded around this node
  int PlacedCount() const { return int(placed_.size()); }

 private:
  void InitManager() override;
  void OnUpdate() override;
  void OnEnterScene(GameEventTypes, QuickVarList&);
  void OnExitScene(GameEventTypes, QuickVarList&);
  void Place(const SceneGoodsCfg& thing);

  Ref<Node> agent_;
  std::string sceneName_;  // empty: there is nothing to do
  std::set<const SceneGoodsCfg*> placed_;
  std::map<std::string, Ref<AssetBundleLoadAssetOperation>> loads_;  // by the template
};
