#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The forge: what can be made of the things that one wears. Opened with a page, and the place and weapon type of the
// piece that is chosen there: OpenPanel("EquipSelectPanel", UILAYER::NORMAL, {"RefinementMainPanel", 1, 4}).
class EquipSelectPanel : public TabHost {
  PAGE(intensify_tab, EquipIntensifyPanel);
  PAGE(inlay_tab, EquipInlayPanel);
  PAGE(abtio_tab, EquipISuitPanel);
  PAGE(baptized_tab, RefinementMainPanel);
  PAGE(refining_tab, RefiningMainPanel);
  PAGE(castingsoul_tab, CastingSoulPanel);

  void OnStart() override {
    const auto [page, slot, weaponType] = Given<std::string, int, int>();
    WorkOn(slot, weaponType);
    takesOneName = true;
    TabHost::OnStart();
  }
  OPERATION(WorkOn);
  void WorkOn(int slot, int weaponType) {  // whichever page opens next
    for (Page* page : {&intensify_tab, &inlay_tab, &abtio_tab, &baptized_tab, &refining_tab, &castingsoul_tab})
      page->arguments = {slot, weaponType};
  }
};
REGISTER(EquipSelectPanel);
