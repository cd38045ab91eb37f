#include "ui/pages/tab_host.h"

struct MarriageSelectPanelManifest {
  WIDGET(TriggerListener, closeBtn);
};

// The screen of a couple, a tab for each of what they share.
class MarriageSelectPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(info_tab, MarriageMainPanel);
  PAGE(heartlock_tab, HeartLockPanel);
  PAGE(box_tab, LoveTreasureBoxPanel);
  PAGE(baby_tab, FairyChildrenPanel);
  PAGE(clone_tab, LoveCounterpartPanel);
  MarriageSelectPanelManifest ui;

  void Init() override {
    TabHost::Init();
    ReadManifest(ui);
    SetBtnClick(ui.closeBtn, {this, [this](int, Ref<Node>) {
      FinishPages();
      Close();
    }});
  }
};
REGISTER(MarriageSelectPanel);
