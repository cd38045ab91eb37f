#include "ui/openings/companions.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The window for mounts. Opened with a page and "PerfusionMainPanel", it also opens the food above that page.
class RidingSelectPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(riding_tab, RidingPanel);
  PAGE(skin_tab, RidingLllusionPanel);
  WAY_OUT(closeBtn);

  void OnStart() override {
    TabHost::OnStart();
    const auto [page, further] = Given<std::string, std::string>();
    if (further == "PerfusionMainPanel") OpenPanel(SeeFood{.bag = VIEW_ID_MOUNT_BOX, .slot = 1});
  }
};
REGISTER(RidingSelectPanel);
