#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// Making things of others: a page for each kind.
class CompoundSelectUIPanel : public TabHost {
  PAGE(ticket_tab, CompoundAdmissionUIPanel);
  PAGE(gem_tab, CompoundGemUIPanel);
  PAGE(equip_tab, CompoundEquipUIPanel);
  PAGE(qmsht_tab, CompoundQMSHTUIPanel);
  OPERATION(ShowTicket);
  OPERATION(ShowGem);
  void ShowTicket() { ticket_tab.tab->DoSelect(); }
  void ShowGem() { gem_tab.tab->DoSelect(); }

  void Init() override {
    left = Left::Hidden;
    TabHost::Init();
  }
  void OnClose() override {
    TabHost::OnClose();
    ::ClosePanel("CompoundWingUIPanel");
  }
};
REGISTER(CompoundSelectUIPanel);
