#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// Wings: making them, refining the worn ones, and those that are worn for their looks.
class WingSelectPanel : public TabHost {
  TABS(Rect, selectTrans);
  PAGE(compound_tab, CompoundWingUIPanel);
  PAGE(refining_tab, WingRefiningPanel);
  PAGE(illusion_tab, WingIllusionPanel);
  WAY_OUT(exitBtn);

 public:
  WingSelectPanel() { opensAny = true; }

 private:
  HANDLER(OnSelectBtnClickEvent);
  void OnSelectBtnClickEvent(int, Ref<Node> tab) { ChooseTab(tab); }
};
REGISTER(WingSelectPanel);
