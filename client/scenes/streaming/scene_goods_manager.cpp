/*
 * Places decorations around the agent as it moves. Entering a scene sets `sceneName_` only if the
 * scene has a table of them. Each frame then looks at the squares nearby and calls Place for what
 * hasn't been copied yet. Leaving clears the name, forgets what was placed and unloads the
 * templates.
 */
#include "scenes/streaming/scene_goods_manager.h"

#include "net/net_object_manager.h"
#include "tables/scenes.h"

REGISTER(SceneGoodsManager);

void SceneGoodsManager::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::EnterScene, {this, &SceneGoodsManager::OnEnterScene});
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &SceneGoodsManager::OnExitScene});
}

void SceneGoodsManager::OnEnterScene(GameEventTypes, QuickVarList&) {
  auto row = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(NetObjectManager::Scene()->ConfigID());
  if (!row) return;
  sceneName_ = ConfigManager::Get<SceneGoodsCfgLoader>()->isExistsSceneGoodS(row->AssetPath) ? row->AssetPath : "";
}

void SceneGoodsManager::OnExitScene(GameEventTypes, QuickVarList&) {
  sceneName_.clear();
  placed_.clear();
  for (auto& [name, load] : std::exchange(loads_, {})) load->Unload();
}

void SceneGoodsManager::OnUpdate() {
  if (sceneName_.empty() || !agent_) return;
  Ref<SceneGoodsCfgLoader> goods = ConfigManager::Get<SceneGoodsCfgLoader>();
  // Three columns by two rows make six squares.
  for (int columns : {-1, 0, 1})
    for (int rows : {-1, 0})
      if (auto* square = goods->GetAroundData(sceneName_, agent_->Position(), columns, rows))
        for (const SceneGoodsCfg& thing : *square)
          if (!placed_.contains(&thing)) Place(thing);
}

// Runs again on each frame while the thing is near, until its template is ready. Things with the
// same template share one load.
void SceneGoodsManager::Place(const SceneGoodsCfg& thing) {
  Ref<AssetBundleLoadAssetOperation>& load = loads_[thing.template_];
  if (!load)
    load = AssetLoadManager::LoadAssetAsync<NodeTemplate>(
        Format("scenebuild/{0}/{1}.bundle", {sceneName_, LowerCase(thing.template_)}), thing.template_);
  Ref<NodeTemplate> pattern = load->GetAsset<NodeTemplate>();
  if (!pattern) return;
  // Marked by address, so the rows of the table must stay where they are during the scene.
  placed_.insert(&thing);
  Ref<Node> copy = pattern->Copy();
  copy->SetPosition(thing.Position);
  copy->SetEuler(thing.Rotation);
  copy->SetLocalScale(thing.Scale);
}
