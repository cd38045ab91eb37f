#pragma once
#include "core/assets/asset_load_manager.h"
#include "core/config/effect_cfg.h"
#include "core/game_event_manager.h"

// An effect that widgets show copies of: its row, and its template once that has been loaded.
class UIEffectObject : public Object {
 public:
  explicit UIEffectObject(Row<EffectCfg> row);
  ~UIEffectObject() override { load_->Unload(); }
  const Row<EffectCfg> config;
  Ref<NodeTemplate> Template() const { return load_->GetAsset<NodeTemplate>(); }  // none until then, or when it is missing
  bool IsLoop() const { return config->Lifetime < 1; }

 private:
  Ref<AssetBundleLoadAssetOperation> load_;
};

// Loads each effect of the interface once a scene.
class UIEffectManager : public ManagerTemplate<UIEffectManager> {
 public:
  static Ref<UIEffectObject> GetUIEffectObject(int id);  // none for an id without a row

 private:
  void InitManager() override;
  void Clear(GameEventTypes, QuickVarList&) { loaded_.clear(); }
  std::map<int, Ref<UIEffectObject>> loaded_;
};
