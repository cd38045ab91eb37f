#include "ui/buttons/locked_functions.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The forge, with a page for each way to improve worn equipment. See SeeForge.
class EquipSelectPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(intensify_tab, EquipIntensifyPanel);
  PAGE(inlay_tab, EquipInlayPanel);
  PAGE(abtio_tab, EquipISuitPanel);
  PAGE(baptized_tab, RefinementMainPanel);
  PAGE(refining_tab, RefiningMainPanel);
  PAGE(castingsoul_tab, CastingSoulPanel);
  WAY_OUT(closeBtn);
  FIELD(Refs<SImage>, imageList);  // backgrounds of the tabs that form a strip
  FIELD(Ref<Sprite>, right_sprite);            // the end of the strip while its last tab is selected

  void Init() override {
    takesOneName_ = true;
    TabHost::Init();
  }
  void OnStart() override {
    ShowLocks(uiName);
    for (auto [page, function] : {std::pair(&inlay_tab, "gem_inlaid"), std::pair(&abtio_tab, "suit_forging")})
      if (page->tab) page->tab->disabled = IsLocked(uiName, function, false);
    ShapeStrip();
    TabHost::OnStart();
  }
  void ShapeStrip() {  // the strip ends with the last visible tab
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
