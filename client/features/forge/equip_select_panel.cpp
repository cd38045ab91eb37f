#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The forge: what can be made of the things that one wears. See SeeForge.
class EquipSelectPanel : public TabHost {
  PAGE(intensify_tab, EquipIntensifyPanel);
  PAGE(inlay_tab, EquipInlayPanel);
  PAGE(abtio_tab, EquipISuitPanel);
  PAGE(baptized_tab, RefinementMainPanel);
  PAGE(refining_tab, RefiningMainPanel);
  PAGE(castingsoul_tab, CastingSoulPanel);

  void Init() override {
    takesOneName = true;
    TabHost::Init();
  }
};
REGISTER(EquipSelectPanel);
