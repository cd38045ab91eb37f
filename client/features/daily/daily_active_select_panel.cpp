#include "ui/buttons/locked_functions.h"
#include "ui/pages/tab_host.h"

// What a player can do today, what begins at its hour, and what he has missed.
class DailyActiveSelectPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(everyday_tab, DailyActiveMainPanel);
  PAGE(timelimit_tab, DailyActiveTimePanel);
  PAGE(resourceback_tab, ResourceBackPanel);
  WAY_OUT(closeBtn);

  // Another panel opens beside this one, with no tab chosen.
  void OnStart() override {
    const std::string panel = Data().GetString(0);
    if (Data().Count() == 0 || Find(panel)) return TabHost::OnStart();
    ShowLocks(uiName);
    PooledList value;
    if (Data().Count() == 2) value->Add(Data().GetString(1));
    OpenPanel(panel, UILAYER::NORMAL, value);
  }
  void OnClose() override {
    FinishPages();  // also one that was opened by itself
    TabHost::OnClose();
  }

 public:
  DailyActiveSelectPanel() {
    left = Left::HiddenAndBegunAnew;
    handsOn = true;
  }
};
REGISTER(DailyActiveSelectPanel);
