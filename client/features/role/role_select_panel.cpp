#include "net/cross_controller.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The window for the player's own character. Its pages are only hidden, so they keep their state.
class RoleSelectPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(intensify_tab, RoleMainPanel);
  PAGE(fashion_tab, FashionMainPanel);
  PAGE(wings_tab, SoulMainPanel);
  PAGE(godWeapon_tab, GodWeaponPanel);
  PAGE(pulse_tab, PulseMainUIPanel);
  WAY_OUT(closeBtn);

  void Init() override {
    CrossControllerManager::CheckCrossController(node);
    left_ = Left::Hidden;
    TabHost::Init();
  }
  // With a page and another panel, opens that panel above the page. After "GodWeaponPanel", up to two numbers are
  // passed on to that page.
  void OnStart() override {
    TabHost::OnStart();
    const int count = Data().Count();
    if (count < 2) return;
    if (count > 3 || Data().GetString(0) != "GodWeaponPanel") {
      OpenPanel(Data().GetString(1));
      return;
    }
    PooledList weapon;
    for (int place = 1; place < count; ++place) weapon->Add(Data().GetInt(place));
    ShowPage("GodWeaponPanel", weapon);
  }
  void OnClose() override {  // also closes a page that was opened above another
    FinishPages();
    TabHost::OnClose();
  }
};
REGISTER(RoleSelectPanel);
