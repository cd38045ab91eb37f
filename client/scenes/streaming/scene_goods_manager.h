#pragma once
#include <set>

#include "core/assets/asset_load_manager.h"
#include "core/game_event_manager.h"
#include "tables/scene_goods.h"

// Furnishes the scenes that have a table of goods: what stands near the player is loaded and put in its
// place, and stays until the scene ends. What cannot be loaded is left out.
class SceneGoodsManager : public ManagerTemplate<SceneGoodsManager> {
 public:
  void SetAgent(Ref<Node> agent) { agent_ = std::move(agent); }  // around which it furnishes
  int PlacedCount() const { return int(placed_.size()); }

 private:
  void InitManager() override;
  void OnUpdate() override;
  void OnEnterScene(GameEventTypes, QuickVarList&);
  void OnExitScene(GameEventTypes, QuickVarList&);
  void Place(const SceneGoodsCfg& thing);

  Ref<Node> agent_;
  std::string sceneName_;  // empty: nothing is to be done
  std::set<const SceneGoodsCfg*> placed_;
  std::map<std::string, Ref<AssetBundleLoadAssetOperation>> loads_;  // by what is copied
};
