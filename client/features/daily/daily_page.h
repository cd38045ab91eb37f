#pragma once
#include "core/managers.h"
#include "core/texts/numbers.h"
#include "records/daily.h"
#include "tables/daily_activities.h"
#include "ui/lists/chosen_rows.h"
#include "ui/openings/daily.h"
#include "ui/panel.h"
#include "ui/red_points/red_points.h"

// What the lists of the day have in common: the bar of vitality above them, by its sheet, explanations of their rows,
// and how long the player may still hunt by himself while nobody plays.

struct DailyCellManifest {
  WIDGET(SImage, icon);
  WIDGET(Rect, lockt);
  WIDGET(Text, name);
  WIDGET(Text, hint);             // how often today, when, or what opens it
  WIDGET(Text, active);           // the vitality that it gives
  WIDGET(TriggerListener, start);
  WIDGET(Rect, finish);           // done, over, or not today
};

class DailyPage : public UIBase {
 protected:
  struct Manifest {
    WIDGET(Text, Time_Value);
  };
  void Init() override { ReadManifest(ui); }
  void Register() override { Listen(MainPlayer(), prop::OffLineTime, {this, &DailyPage::RefreshOffLineTime}); }
  void RefreshOffLineTime() {
    const int minutes = MainPlayer()->Get(prop::OffLineTime);
    SetText(
        ui.Time_Value, minutes > 0 ? GameTools::FormatTimeByMinute(minutes) : "0" + GetLanguageText("system_91000065"));
  }

  static void LengthenOffLineTime() {
    constexpr int toMoreTime = 17000004;
    CallManager("HyperlinkManager", "BeginHyperlink", {toMoreTime});
  }

  // A style of 1 gives it all at once, in the end.
  static std::string VitalityOf(int style, int value, int total, int done, int flag) {
    const bool atOnce = style == 1;
    return GameItemUtil::GetLanguageThenFormat(
        "daily_vitality", {atOnce ? (flag == DoneForToday ? value : 0) : value * done, atOnce ? value : value * total});
  }
  // Below it how long one of them takes, and whom or what it needs.
  static std::string WithNeeds(const std::string& vitality, int id) {
    const std::string needs = GameItemUtil::GetLanguage(Format("daily_needs_{0}", {id}));
    return vitality.empty() || needs.empty() ? vitality + needs : vitality + "\n" + needs;
  }
  static void Explain(int id) {
    if (ConfigManager::Get<ActiveShowCfgLoader>()->GetConfig(id)) OpenPanel(TellAboutActivity{.activity = id});
  }

 private:
  Manifest ui;
};
