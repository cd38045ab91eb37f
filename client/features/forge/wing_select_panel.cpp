#include "ui/pages/tab_host.h"
#include "ui/panel.h"

// The window for wings: making them, refining the worn ones, and wings for the player's look.
class WingSelectPanel : public TabHost {
  TABS(Rect, selectTrans);
  PAGE(compound_tab, CompoundWingUIPanel);
  PAGE(refining_tab, WingRefiningPanel);
  PAGE(illusion_tab, WingIllusionPanel);
  WAY_OUT(exitBtn);

 public:
  WingSelectPanel() { opensAny_ = true; }

 private:
  HANDLER(OnSelectBtnClickEvent);
  void OnSelectBtnClickEvent(int, Ref<Node> tab) { ChooseTab(tab); }
};
REGISTER(WingSelectPanel);
