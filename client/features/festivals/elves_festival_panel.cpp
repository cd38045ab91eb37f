#include "services/activities/activity_page.h"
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

  void Init() override {
    TabHost::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    festivalID = 0;
    for (auto& activity : ConfigManager::Get<PloyMenuLoader>()->GetData())
      if (festivalID == 0 && activity->ShowInActivityList == ActivityPos::ElvesFestival && NewActivityManage::IsActivityOpen(activity->ActivityId)) festivalID = activity->ActivityId;
    if (festivalID == 0) return TellItIsOver();
    for (Page* page : {&firstFestival, &secondFestival, &thirdFestival, &fourthFestival}) page->arguments = {festivalID};
    constexpr int endless = 366;  // days
    const auto info = INewActvity::GetOpenInfo(festivalID);
    if (info && (info->endTime - ServerTimeManager::GetCurrDateTime()).TotalDays() >= endless) SetText(ui.m_time, GetLanguageText("text_ui_acitvity_10"));
    else ShowActivityTime(ui.m_time, festivalID);
    TabHost::OnStart();
  }
  void Register() override {
    TabHost::Register();
    Listen(GameEventTypes::ActivityStatusChange, {this, [this](GameEventTypes, QuickVarList&) {
      if (!NewActivityManage::IsActivityOpen(festivalID)) TellItIsOver();
    }}, Hears::WhileShown);
  }
  void TellItIsOver() {
    GameItemUtil::ShowSystemMessageByLanguage("system_91000062");
    Close();
  }
};
REGISTER(ElvesFestivalPanel);
