#include "base/clock.h"
#include "tables/achievements.h"
#include "ui/look/open_window.h"
#include "ui/panel.h"
#include "ui/panels/turns.h"

struct AchievementReachUIPanelManifest {
  WIDGET(TriggerListener, m_achievement_show);
  WIDGET(Text, m_achievement_show_title);
  WIDGET(Text, m_achievement_show_des);
  WIDGET(Text, m_achievement_show_integral);
};

// A deed has just been done: so says a banner for some seconds, once nothing else comes by itself. A tap leads to all
// deeds.
class AchievementReachUIPanel : public UIBase {
  AchievementReachUIPanelManifest ui;
  int deed_ = 0;
  double shownFor = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_achievement_show, {this, [this](int, Ref<Node>) {
      Close();
      OpenPanel("AchievementMainUIPanel", UILAYER::NORMAL, {deed_});
    }});
  }
  void OnStart() override {
    std::tie(deed_) = Given<int>();
    const auto deed = ConfigManager::Get<AchievementMainCfgLoader>()->GetConfig(deed_);
    if (!deed || !deed->Target()) return Close();
    shownFor = 0;
    SetText(ui.m_achievement_show_title, GetLanguageText(deed->title));
    SetText(ui.m_achievement_show_des, GameItemUtil::GetLanguageThenFormat(deed->content, {*deed->Target()}));
    SetText(ui.m_achievement_show_integral,
        deed->AddPoint > 0 ? GameItemUtil::GetLanguageThenFormat("deed_points", {deed->AddPoint}) : "");
    SetActive(ui.m_achievement_show, IsItsTurn());
  }
  bool IsItsTurn() const { return !OpenWindow::Any() && Turns::Has(Turn::Offer, this); }
  void OnUpdate() override {
    constexpr double seconds = 5;
    const bool isItsTurn = IsItsTurn();
    SetActive(ui.m_achievement_show, isItsTurn);
    if (isItsTurn && (shownFor += FrameClock::FrameTime()) >= seconds) Close();
  }
};
REGISTER(AchievementReachUIPanel);
static const StandsAs deedsAreTold("AchievementReachUIPanel");
