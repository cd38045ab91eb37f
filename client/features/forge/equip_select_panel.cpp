#include "ui/buttons/locked_functions.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The forge: what can be made of the things that one wears. See SeeForge.
class EquipSelectPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(intensify_tab, EquipIntensifyPanel);
  PAGE(inlay_tab, EquipInlayPanel);
  PAGE(abtio_tab, EquipISuitPanel);
  PAGE(baptized_tab, RefinementMainPanel);
  PAGE(refining_tab, RefiningMainPanel);
  PAGE(castingsoul_tab, CastingSoulPanel);
  WAY_OUT(closeBtn);
  FIELD(Refs<SImage>, imageList);  // the grounds of tabs that make up one strip
  FIELD(Ref<Sprite>, right_sprite);            // the selected look of its end

  void Init() override {
    takesOneName = true;
    TabHost::Init();
  }
  void OnStart() override {
    ShowLocks(uiName);
    for (auto [page, function] : {std::pair(&inlay_tab, "gem_inlaid"), std::pair(&abtio_tab, "suit_forging")})
      if (page->tab) page->tab->disabled = IsLocked(uiName, function, false);
    ShapeStrip();
    TabHost::OnStart();
  }
  void ShapeStrip() {  // it ends with the last tab that is shown
    bool isEnd = true;
    for (size_t i = imageList.size(); i-- > 1;) {
      if (!imageList[i] || !imageList[i]->node->IsActive()) continue;
      imageList[i]->SetSpriteName(isEnd ? "intensify_button_002" : "intensify_button_001");
      const Ref<TriggerListener> tab = isEnd ? imageList[i]->node->GetAbove<TriggerListener>() : nullptr;
      if (tab) tab->selectSprite = right_sprite;
      isEnd = false;
    }
  }
};
REGISTER(EquipSelectPanel);
