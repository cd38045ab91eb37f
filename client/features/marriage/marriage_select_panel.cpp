#include "ui/pages/tab_host.h"

// The window for couples, with a tab for each subject.
class MarriageSelectPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(info_tab, MarriageMainPanel);
  PAGE(heartlock_tab, HeartLockPanel);
  PAGE(box_tab, LoveTreasureBoxPanel);
  PAGE(baby_tab, FairyChildrenPanel);
  PAGE(clone_tab, LoveCounterpartPanel);
  WAY_OUT(closeBtn);
};
REGISTER(MarriageSelectPanel);
