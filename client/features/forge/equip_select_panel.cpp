#include "ui/openings/forge.h"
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

  void OnStart() override {
    const auto given = Given<SeeForge>();
    WorkOn(given.slot.value_or(0), given.weaponType);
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
