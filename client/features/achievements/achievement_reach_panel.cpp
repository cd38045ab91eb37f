/*
 * Fills a banner from the achievement given on opening, then watches the clock in every frame and
 * closes itself. OnStart keeps the id for a tap and the time for OnUpdate.
 */
#include "base/clock.h"
#include "tables/achievements.h"
#include "ui/openings/achievements.h"
#include "ui/panel.h"

struct AchievementReachUIPanelManifest {
  WIDGET(TriggerListener, m_achievement_show);
  WIDGET(Text, m_achievement_show_title);
  WIDGET(Text, m_achievement_show_des);
  WIDGET(Text, m_achievement_show_integral);
};

// A banner that shows a new achievement for some seconds. A tap opens all achievements.
class AchievementReachUIPanel : public UIBase {
  AchievementReachUIPanelManifest ui;
  int id_ = 0;
  double shownSince_ = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_achievement_show, {this, &AchievementReachUIPanel::ClickAchievementShow});
  }
  void OnStart() override {
    const int given = Given<TellOfDeed>().deed;
    const auto deed = ConfigManager::Get<AchievementMainCfgLoader>()->GetConfig(given);
    // An achievement without a row or a goal leaves the texts, id_ and shownSince_ as they were.
    if (!deed || !deed->Target()) return;
    id_ = given;
    shownSince_ = FrameClock::Now();
    SetText(ui.m_achievement_show_title, GetLanguageText(deed->title));
    // The goal stands in for the progress in the text, as the achievement is complete.
    SetText(ui.m_achievement_show_des, GameItemUtil::GetLanguageThenFormat(deed->content, {*deed->Target()}));
    SetText(ui.m_achievement_show_integral, deed->AddPoint);
    SetActive(ui.m_achievement_show, true);
  }
  void OnUpdate() override {
    constexpr double seconds = 5;
    // A banner shown at 100.0 closes in the first frame at 105.0 or later.
    if (FrameClock::Now() >= shownSince_ + seconds) Close();
  }
  void ClickAchievementShow() {
    OpenPanel(SeeDeed{.deed = id_});
    Close();
  }
};
REGISTER(AchievementReachUIPanel);
