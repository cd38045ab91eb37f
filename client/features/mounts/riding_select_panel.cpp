#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The screen about mounts. Opened with a page and "PerfusionMainPanel", it shows what they are fed over that.
class RidingSelectPanel : public TabHost {
  PAGE(riding_tab, RidingPanel);
  PAGE(skin_tab, RidingLllusionPanel);

  void OnStart() override {
    TabHost::OnStart();
    const auto [page, further] = Given<std::string, std::string>();
    if (further == "PerfusionMainPanel") OpenPanel("PerfusionMainPanel", UILAYER::NORMAL, {int(VIEW_ID_MOUNT_BOX), 1});
  }
};
REGISTER(RidingSelectPanel);
