#pragma once
#include "core/assets/asset_handle.h"
#include "core/game_event_manager.h"

// An effect that widgets show copies of. Its template comes in the background.
class UIEffectObject : public Object {
 public:
  UIEffectObject(const std::string& assetName, int lifetime)
      : lifetime(lifetime),
        template_("effects/fx_" + LowerCase(assetName) + ".bundle", assetName) {}
  const int lifetime;  // milliseconds; below 1 it goes on until it is stopped
  Ref<NodeTemplate> Template() const { return template_.Get(); }  // none until then, or when it is missing
  bool IsLoop() const { return lifetime < 1; }

 private:
  AssetHandle<NodeTemplate> template_;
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
