#include "services/activities/activity_page.h"
#include "tables/activity_shows.h"
#include "ui/pages/tab_host.h"

struct ElvesFestivalPanelManifest {
  WIDGET(Text, m_time);
};

// A festival: gifts for topping up, a draw, tasks, and who has spent most.
class ElvesFestivalPanel : public TabHost {
  PAGE(firstFestival, FirstFestivalPanel);
  PAGE(secondFestival, SecondFestivalPanel);
  PAGE(thirdFestival, FourthFestivalPanel);
  PAGE(fourthFestival, ThirdFestivalPanel);
  ElvesFestivalPanelManifest ui;
  int festivalID = 0;
  std::array<Page*, 4> Pages() { return {&firstFestival, &secondFestival, &thirdFestival, &fourthFestival}; }

  void Init() override {
    TabHost::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    festivalID = NewActivityManage::FirstAt(ActivityPos::ElvesFestival);
    if (festivalID == 0) return;
    for (Page* page : Pages()) page->arguments = {festivalID};
    ShowActivityTime(ui.m_time, festivalID);
    ShowNews();
    TabHost::OnStart();
  }
  void Register() override {
    TabHost::Register();
    Listen(GameEventTypes::ActivityStatusChange, {this, &ElvesFestivalPanel::ShowNews});
  }
  void OnUpdate() override {
    TabHost::OnUpdate();
    if (NewActivityManage::IsActivityOpen(festivalID)) return;
    GameItemUtil::ShowSystemMessageByLanguage("system_91000062");
    Close();
  }
  void ShowNews() {  // a gift, and what points give
    auto parts = festivalID == 0
        ? nullptr
        : ConfigManager::Get<PloyMenuLoader>()->GetActivityXMLLoader(festivalID).As<activity_template_59Loader>();
    if (!parts) return;
    for (auto [page, name] : {std::pair(&firstFestival, "party_charge"), {&thirdFestival, "party_quest"}})
      SetActive({page->tab->node, "redPoint"},
          NewActivityManage::IsNeedShowRedPoint(ActivityPos::ElvesFestival, festivalID, parts->GetIDByName(name)));
  }
};
REGISTER(ElvesFestivalPanel);
