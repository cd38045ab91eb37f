#include "ui/pages/tab_host.h"

// What a player can do today, what begins at its hour, and what he has missed.
class DailyActiveSelectPanel : public TabHost {
  PAGE(everyday_tab, DailyActiveMainPanel);
  PAGE(timelimit_tab, DailyActiveTimePanel);
  PAGE(resourceback_tab, ResourceBackPanel);

 public:
  DailyActiveSelectPanel() {
    left = Left::Hidden;
    opensAny = handsOn = true;
  }
};
REGISTER(DailyActiveSelectPanel);
