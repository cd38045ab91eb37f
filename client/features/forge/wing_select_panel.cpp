#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// Wings: making them, refining the worn ones, and those that are worn for their looks, and those that grow.
class WingSelectPanel : public TabHost {
  PAGE(compound_tab, CompoundWingUIPanel);
  PAGE(refining_tab, WingRefiningPanel);
  PAGE(illusion_tab, WingIllusionPanel);
  PAGE(growth_tab, WingMainPanel);
};
REGISTER(WingSelectPanel);
