/*
 * Hands out one shared effect object per ID until the scene is left.
 */
#include "ui/effects/ui_effect_manager.h"

#include "tables/effects.h"

REGISTER(UIEffectManager);

void UIEffectManager::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &UIEffectManager::Clear});
}

Ref<UIEffectObject> UIEffectManager::GetUIEffectObject(int id) {
  // A reference into the map, so the assignment below stores the object. An unknown ID stays empty
  // and is looked up again next time.
  Ref<UIEffectObject>& effect = Instance()->loaded_[id];
  if (!effect)
    if (Row<EffectCfg> row = ConfigManager::Get<EffectCfgLoader>()->GetConfig(id))
      effect = New<UIEffectObject>(row->AssetName, row->Lifetime);
  return effect;
}
