#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The window for making items, with a page for each kind. It can be opened with a page's name and a number, which all
// pages get.
class CompoundSelectUIPanel : public TabHost {
  PAGE(ticket_tab, CompoundAdmissionUIPanel);
  PAGE(gem_tab, CompoundGemUIPanel);
  PAGE(equip_tab, CompoundEquipUIPanel);
  PAGE(qmsht_tab, CompoundQMSHTUIPanel);
  WAY_OUT(closeBtn);
  OPERATION(ShowTicket);
  OPERATION(ShowGem);
  void ShowTicket() { ticket_tab.tab->DoSelect(); }
  void ShowGem() { gem_tab.tab->DoSelect(); }

  void Init() override {
    left_ = Left::Hidden;
    TabHost::Init();
  }
  void OnStart() override {
    const int WantSelect = Data().Count() == 2 ? Data().GetInt(1) : 0;
    for (Page* page : {&ticket_tab, &gem_tab, &equip_tab, &qmsht_tab}) page->arguments = {WantSelect};
    TabHost::OnStart();
  }
  void OnClose() override {
    TabHost::OnClose();
    ::ClosePanel("CompoundWingUIPanel");
  }
};
REGISTER(CompoundSelectUIPanel);
