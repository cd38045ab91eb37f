#include "ui/buttons/locked_functions.h"
#include "ui/pages/tab_host.h"

// The window for the day: activities that are open all day, those with a fixed hour, and missed ones.
class DailyActiveSelectPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(everyday_tab, DailyActiveMainPanel);
  PAGE(timelimit_tab, DailyActiveTimePanel);
  PAGE(resourceback_tab, ResourceBackPanel);
  WAY_OUT(closeBtn);

  // May be opened with another panel's name. That panel then opens beside this one, and no tab is selected.
  void OnStart() override {
    const std::string panel = Data().GetString(0);
    if (Data().Count() == 0 || Find(panel)) return TabHost::OnStart();
    ShowLocks(uiName);
    PooledList value;
    if (Data().Count() == 2) value->Add(Data().GetString(1));
    OpenPanel(panel, UILAYER::NORMAL, value);
  }
  void OnClose() override {
    FinishPages();  // also closes a page that was opened alone
    TabHost::OnClose();
  }

 public:
  DailyActiveSelectPanel() {
    left_ = Left::HiddenAndBegunAnew;
    handsOn_ = true;
  }
};
REGISTER(DailyActiveSelectPanel);
