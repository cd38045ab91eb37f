#include "ui/pages/tab_host.h"

// The screen of a couple, a tab for each of what they share. Opened with the name of a page, it begins there; with a
// name that it doesn't know, with none.
class MarriageSelectPanel : public TabHost {
  PAGE(info_tab, MarriageMainPanel);
  PAGE(heartlock_tab, HeartLockPanel);
  PAGE(box_tab, LoveTreasureBoxPanel);
  PAGE(baby_tab, FairyChildrenPanel);
  PAGE(clone_tab, LoveCounterpartPanel);

  void OnStart() override { if (HasWantedPage()) TabHost::OnStart(); }
};
REGISTER(MarriageSelectPanel);
