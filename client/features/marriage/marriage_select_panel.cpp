#include "ui/pages/tab_host.h"

// The screen of a couple, a tab for each of what they share.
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
