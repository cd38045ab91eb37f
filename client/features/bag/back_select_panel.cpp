#include "ui/pages/tab_host.h"
#include "ui/panels/panel_manager.h"

// The bag and its related pages, with a tab for each.
class BackSelectPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(equipTab, BackpackPanel, RoleBackpackPanel);
  PAGE(storeTab, BackShopPanel);
  PAGE(warehouseBtn, WareHousePanel);
  WAY_OUT(closeBtn);
  HANDLER(OnClickWareBtn);
  OPERATION(Exchange);

 public:
  BackSelectPanel() { left_ = Left::Hidden; }

 private:
  void Init() override {
    TabHost::Init();
    for (Page* page : {&equipTab, &storeTab, &warehouseBtn})
      SetBtnSelect(page->tab, {this, [] { ClosePanel("WeaponsCartridgePanel"); }});
  }
  void OnStart() override {
    TabHost::OnStart();
    if (Shown().empty()) ShowPage("BackpackPanel");  // whatever arguments it was opened with
  }
  void OnClose() override {
    FinishPages();  // the warehouse may have been opened from the bag
    TabHost::OnClose();
    ClosePanel("WeaponsCartridgePanel");
  }
  void OnClickWareBtn() { OpenPanel("WareHousePanel"); }
};
REGISTER(BackSelectPanel);
