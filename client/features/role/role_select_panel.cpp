#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The screen about the player's own character. Its pages stay as they were left.
class RoleSelectPanel : public TabHost {
  PAGE(intensify_tab, RoleMainPanel);
  PAGE(fashion_tab, FashionMainPanel);
  PAGE(wings_tab, SoulMainPanel);
  PAGE(godWeapon_tab, GodWeaponPanel);
  PAGE(pulse_tab, PulseMainUIPanel);

  void Init() override {
    left = Left::Hidden;
    TabHost::Init();
  }
  // Opened with a page and another panel, that one stands over it; what comes after the weapons is for them.
  void OnStart() override {
    TabHost::OnStart();
    const auto [page, further] = Given<std::string, std::string>();
    if (Data().Count() > 1 && page != "GodWeaponPanel") OpenPanel(further);
  }
};
REGISTER(RoleSelectPanel);
