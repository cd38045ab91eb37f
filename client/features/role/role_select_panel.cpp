#include "net/cross_controller.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The screen about the player's own character. Its pages stay as they were left.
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
    left = Left::Hidden;
    TabHost::Init();
  }
  // Opened with a page and another panel, that one stands over it; up to two numbers after the weapons are for them.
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
  void OnClose() override {  // also with a page that was opened over another
    FinishPages();
    TabHost::OnClose();
  }
};
REGISTER(RoleSelectPanel);
