/*
 * Hosts the four festival pages behind tabs. Init prepares the tabs once. OnStart looks up the
 * festival at its position, gives its ID to the pages and then lets TabHost start.
 */
#include "services/activities/activity_time.h"
#include "services/activities/new_activity_manage.h"
#include "ui/pages/tab_host.h"

struct ElvesFestivalPanelManifest {
  WIDGET(Text, m_time);
};

// The elves' festival: gifts for payments, a draw, quests, and the ranking of players who spent most.
class ElvesFestivalPanel : public TabHost {
  TABS(Rect, btnList);
  PAGE(firstFestival, FirstFestivalPanel);
  PAGE(secondFestival, SecondFestivalPanel);
  // The third tab holds FourthFestivalPanel and the fourth holds ThirdFestivalPanel: the quests
  // come before the ranking.
  PAGE(thirdFestival, FourthFestivalPanel);
  PAGE(fourthFestival, ThirdFestivalPanel);
  WAY_OUT(closeBtn);
  ElvesFestivalPanelManifest ui;

  void Init() override {
    takesOneName_ = true;
    TabHost::Init();
    ReadManifest(ui);
    for (const Page* page : {&firstFestival, &secondFestival, &thirdFestival, &fourthFestival}) {
      const Ref<TriggerListener>& tab = page->tab;
      if (!tab) continue;
      // A tab without an assigned mark uses its child "select".
      if (!tab->selectTrans) tab->selectTrans = tab->node->FindChild("select");
      SetBtnClick(tab, {this, [this](int, Ref<Node> chosen) { ChooseTab(chosen); }});
    }
  }
  void OnStart() override {
    const int festivalID = NewActivityManage::FirstAt(ActivityPos::ElvesFestival);
    ShowActivityTime(ui.m_time, festivalID);
    ClosePages();
    FinishPages();
    for (Page* page : {&firstFestival, &secondFestival, &thirdFestival, &fourthFestival}) {
      // PartyPage::OnStart reads this ID to find its part of the activity, so it is set before
      // TabHost::OnStart.
      page->arguments = {festivalID};
      page->tab->DoDeselect();
    }
    TabHost::OnStart();
  }
};
REGISTER(ElvesFestivalPanel);
