#pragma once
#include "core/assets/asset_handle.h"
#include "core/game_event_manager.h"

// An effect that widgets show copies of. Its template is loaded in the background.
class UIEffectObject : public Object {
 public:
  UIEffectObject(const std::string& assetName, int lifetime)
      : lifetime(lifetime),
        template_("effects/fx_" + LowerCase(assetName) + ".bundle", assetName) {}
  const int lifetime;  // in milliseconds; below 1 it plays until it is stopped
  Ref<NodeTemplate> Template() const { return template_.Get(); }  // none while it is loading, or if it is missing
  bool IsLoop() const { return lifetime < 1; }

 private:
  AssetHandle<NodeTemplate> template_;
};

// Loads each UI effect once per scene.
class UIEffectManager : public ManagerTemplate<UIEffectManager> {
 public:
  static Ref<UIEffectObject> GetUIEffectObject(int id);  // returns none if the table has no such ID

 private:
  void InitManager() override;
  void Clear(GameEventTypes, QuickVarList&) { loaded_.clear(); }
  std::map<int, Ref<UIEffectObject>> loaded_;
};
