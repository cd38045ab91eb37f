#include "ui/effects/ui_effect_manager.h"

REGISTER(UIEffectManager);

UIEffectObject::UIEffectObject(Row<EffectCfg> row)
    : config(row), load_(AssetLoadManager::LoadAssetAsync<NodeTemplate>("effects/fx_" + LowerCase(row->AssetName) + ".bundle", row->AssetName)) {}

void UIEffectManager::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &UIEffectManager::Clear});
}

Ref<UIEffectObject> UIEffectManager::GetUIEffectObject(int id) {
  Ref<UIEffectObject>& effect = Instance()->loaded_[id];
  if (!effect)
    if (Row<EffectCfg> row = ConfigManager::Get<EffectCfgLoader>()->GetConfig(id)) effect = New<UIEffectObject>(row);
  return effect;
}
