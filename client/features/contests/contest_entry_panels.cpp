// Ways into the contests at their hour: around the bells, the five fields. Pages of the arena.
#include "records/contests.h"
#include "records/events.h"
#include "services/events/event_checks.h"
#include "tables/drops.h"
#include "tables/event_shows.h"
#include "ui/items/item_slot.h"
#include "ui/panel.h"

struct ContestEntryManifest {
  WIDGET(Text, levelText);
  WIDGET(Text, leftText);  // entries of today
  WIDGET(Text, hoursText);
  WIDGET(Text, fText);     // who waits there already
  WIDGET(Rect, dropView);
  WIDGET(TriggerListener, startBtn);
};

// What they share: the event that "common_eventshow_cfg" has under the panel's name, and the way into it at its hour.
class ContestEntry : public UIBase {
 protected:
  ContestEntryManifest page;
  Ref<RuleCfg> m_ruleCfg;

  void Init() override {
    ReadManifest(page);
    SetBtnClick(page.startBtn, {this, [this](int, Ref<Node>) { Go(); }});
  }
  void OnStart() override {
    m_ruleCfg = FindRule(ParseInt(ConfigManager::Get<CommonEventShowLoader>()->GetConfig(uiName)));
    if (!m_ruleCfg) return LogError(uiName + " has no event");
    SetText(page.levelText, std::to_string(RuleUtils::GetEventLevelLimit(*m_ruleCfg)));
    SetText(page.hoursText, Hours());
    SetText(page.fText, "");
    ShowWay();
    const Things prizes = Prizes();
    SetActive(page.dropView, !prizes.empty());
    ShowItems(page.dropView, prizes);
    Send(SeeWaitingPlayers{m_ruleCfg->ID});
  }
  void OnUpdate() override {  // its hour may come while somebody reads
    constexpr double again = 1;
    if (FrameClock::Now() >= looksAt) {
      ShowWay();
      looksAt = FrameClock::Now() + again;
    }
  }
  void Register() override {
    Listen<WaitingPlayers>({this, [this](const WaitingPlayers& there) {
      if (m_ruleCfg && there.event == m_ruleCfg->ID && there.count >= 0)
        SetText(page.fText, GameItemUtil::GetLanguageThenFormat("PVPshuiyuPanel_3", {there.count}));
    }});
  }
  virtual Things Prizes() const {
    Things things;
    for (int thing : ConfigManager::Get<DropShowLoader>()->GetDrops(m_ruleCfg->ID)) things.emplace_back(thing, 0);
    return things;
  }

 private:
  double looksAt = 0;
  bool IsClosed() const { return ConfigManager::Get<RuleConfigCfgLoader>()->IsEventOutOfTime(m_ruleCfg->ID); }
  void ShowWay() {
    if (!m_ruleCfg) return;
    SetText(page.leftText, RuleUtils::EntriesOf(*m_ruleCfg).Text());
  }
  std::string Hours() const {  // "Every day 13:30 – 14:30, 20:00 – 21:00", "Tue, Thu, Sat 15:00 – 15:40"
    std::string days, hours;
    auto add = [](std::string& list, const std::string& one) {
      if (list.find(one) == std::string::npos) list += (list.empty() ? "" : ", ") + one;
    };
    auto addHours = [&](const RuleTimes::FixTime& open) {
      if (open.StartTime.milliseconds >= 0) add(hours, Clock(open.StartTime) + " – " + Clock(open.FinishTime));
    };
    const RuleTimes& times = m_ruleCfg->Times();
    for (auto& open : times.FixTimes) addHours(open);
    for (auto& open : times.WeekTimes) {
      add(days, GetLanguageText("contest_day_" + std::to_string(open.Week)));
      addHours(open);
    }
    return (days.empty() ? GetLanguageText("contest_every_day") : days) + " " + hours;
  }
  static std::string Clock(TimeSpan time) { return (DateTime() + time).ToString("HH:mm"); }
  void Go() {
    if (!m_ruleCfg) return;
    if (IsClosed()) return GameItemUtil::ShowSystemMessageByLanguage("system_91000222");
    Send(JoinEvent{.event = m_ruleCfg->ID});
  }
};

struct PVPshuiyuPanelManifest {
  WIDGET(Text, sText);
};
class PVPshuiyuPanel : public ContestEntry {
  PVPshuiyuPanelManifest ui;
  void Init() override {
    ContestEntry::Init();
    ReadManifest(ui);
  }
  void OnStart() override {
    ContestEntry::OnStart();
    SetActive(ui.sText, true);
    if (m_ruleCfg)
      SetText(ui.sText,
          GameItemUtil::GetLanguageThenFormat("PVPshuiyuPanel_4", {ParseInt(m_ruleCfg->GetProp("PrepareInterval"))}));
  }
};
REGISTER(PVPshuiyuPanel);
class PVPhuenduenPanel : public ContestEntry {};
REGISTER(PVPhuenduenPanel);
