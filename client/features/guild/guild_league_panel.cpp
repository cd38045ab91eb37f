#include "figures/show_models.h"
#include "net/server_time_manager.h"
#include "records/events.h"
#include "records/instances.h"
#include "services/events/event_checks.h"
#include "services/guild.h"
#include "tables/guild_league.h"
#include "tables/rules.h"
#include "ui/dialogs/text_panels.h"
#include "ui/panel.h"
#include "ui/widgets/node_looks.h"

struct GuildLeaguePanelManifest {
  WIDGET(Rect, m_predict);        // until the league meets: when, and who
  WIDGET(Text, m_predictTitleTime);
  WIDGET(Text, rankStartText);
  WIDGET(Text, rankFinishText);
  WIDGET(Rect, groups);           // five, with four names and a note each
  WIDGET(Rect, prompt);           // the last group is told later
  WIDGET(Rect, m_predicting);     // while it meets: which round it is, and who meets whom
  WIDGET(Text, m_predictingTime);
  WIDGET(Text, m_predictingText);
  WIDGET(Text, startText);
  WIDGET(Text, finishText);
  WIDGET(Rect, m_content);        // the matches
  WIDGET(TriggerListener, m_sure);
};

// The league of guilds: once a week they meet in two rounds.
class GuildLeaguePanel : public UIBase {
  HANDLER(DoSureClick);
  HANDLER(DoEventCkick);
  OPERATION(OpenKingAllianceByFunctionIcon);

  static constexpr size_t groupSize = 4, groups = 5, matches = 10;
  enum EVENT_STATUS { EVENT_STATUS_EXECUTE = 4, EVENT_STATUS_AWARD = 5 };
  GuildLeaguePanelManifest ui;
  int m_openDay = -1;

  static Ref<RuleCfg> League() { return FindRule(GuildLeagueCfgLoader::Event()); }
  static RuleTimes Times() { return League() ? League()->Times() : RuleTimes(); }

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    SetActive(ui.m_predict, false);
    SetActive(ui.m_predicting, false);
    SetGrey(ui.m_sure, true);
    Send(SeeLeague());
  }
  void Register() override {
    Listen<LeagueDay>({this, [this](const LeagueDay& league) {
      m_openDay = league.day;
      Show();
    }});
    Listen<LeagueGuilds>(MainPlayer(), {this, &GuildLeaguePanel::ShowGroups});
    Listen<LeagueMatches>(MainPlayer(), {this, &GuildLeaguePanel::ShowMatches});
    Listen<EventInfo>(NetObjectManager::Scene(), {this, &GuildLeaguePanel::ShowEntrance});
  }

  void Show() {
    const RuleTimes times = Times();
    if (times.WeekTimes.size() < 2) return;
    const bool isOn = times.isRoundOver(m_openDay);
    SetActive(ui.m_predict, !isOn);
    SetActive(ui.m_predicting, isOn);
    auto window = [&](size_t round) {
      return times.WeekTimes[round].StrStartTime + "-" + times.WeekTimes[round].StrFinishTime;
    };
    auto day = [this](const std::string& week) {
      return GameItemUtil::GetLanguageThenFormat("GuildLeaguePanel_13",
          {week + GetLanguageText("GuildLeaguePanel_csz_" + std::to_string(m_openDay)) + "19:00"});
    };
    if (isOn) {
      SetText(ui.m_predictingTime, day(GetLanguageText("GuildLeaguePanel_11")));
      const bool isFirst = times.isInRound(0, m_openDay), rests = times.isRoundRest(m_openDay);
      SetText(ui.m_predictingText,
          GetLanguageText(isFirst ? "GuildLeaguePanel_8"
                  : rests         ? "GuildLeaguePanel_9"
                                  : "GuildLeaguePanel_10"));
      SetText(
          ui.startText, isFirst ? "<color=#00FF00>" + window(0) + "</color>" : GetLanguageText("GuildLeaguePanel_6"));
      SetText(ui.finishText, isFirst || rests ? window(1) : "<color=#00FF00>" + window(1) + "</color>");
      Send(SeeLeagueMatches());
    } else {
      const std::string week =
          GetLanguageText(times.isBeforeLeague(m_openDay) ? "GuildLeaguePanel_12" : "GuildLeaguePanel_11");
      SetText(ui.m_predictTitleTime, day(week));
      SetText(ui.rankStartText, window(0));
      SetText(ui.rankFinishText, window(1));
      ShowGroups();
    }
    ShowEntrance();
  }

  // The last group is told on the evening itself, from an hour on.
  void ShowGroups() {
    std::vector<std::string> names;
    for (const LeagueGuilds& guild : LeagueGuilds::Of(MainPlayer())) names.push_back(guild.name);
    const bool isTold = Times().isAfterLeague(m_openDay) && RuleTimes::RankTime();
    SetActive(ui.prompt, !isTold && !names.empty());
    for (size_t group = 0; auto& column : ShowChildren(ui.groups->node, int(groups))) {
      SetActive(column, names.empty() || group * groupSize < names.size());
      SetText({column, "note"}, names.empty() ? GetLanguageText("OneTimeLeague_" + std::to_string(group)) : "");
      for (size_t i = 0; i < groupSize; ++i) {
        const size_t at = group * groupSize + i;
        SetText({column, "name" + std::to_string(i + 1)},
            at < names.size() && (group + 1 < groups || isTold) ? PlainText(names[at]) : "");
      }
      ++group;
    }
  }

  // Who is missing has lost.
  static int ResultOf(const LeagueMatches& match) {
    if (match.nameA.empty() || match.nameB.empty())
      return match.nameA.empty() && match.nameB.empty() ? -1 : match.nameA.empty() ? 1 : 0;
    return match.result;
  }
  void ShowMatches() {
    std::vector<LeagueMatches> all;
    for (const LeagueMatches& match : LeagueMatches::Of(MainPlayer()))
      if (all.size() < matches) all.push_back(match);
    const auto slots = ShowChildren(ui.m_content->node, int(all.size()));
    auto written = [](const std::string& guild, bool hasWon) {
      return Format("<color={0}>{1}</color>", {hasWon ? "#0000FF" : "#96460F", PlainText(guild)});
    };
    for (size_t i = 0; i < all.size(); ++i) {
      const int result = ResultOf(all[i]);
      SetText({slots[i], "name1"}, written(all[i].nameA, result == 0));
      SetText({slots[i], "name2"}, written(all[i].nameB, result == 1));
      SetActive({slots[i], "won1"}, result == 0);
      SetActive({slots[i], "won2"}, result == 1);
    }
    ShowEntrance();
  }

  bool MayEnter() const {
    const std::string own = MainPlayer()->Get(prop::GuildName);
    std::optional<LeagueMatches> last;
    for (const LeagueMatches& match : LeagueMatches::Of(MainPlayer()))
      if (!own.empty() && (match.nameA == own || match.nameB == own)) last = match;
    const bool isOpen = last && ResultOf(*last) != 0 && ResultOf(*last) != 1;
    if (!isOpen || !IsRunning()) return false;
    const int64_t since = ServerTimeManager::GetCurrDateTime().Milliseconds() -
        ServerTimeManager::ConvertDoubleToDateTime(MainPlayer()->Get(prop::GuildTime)).Milliseconds();
    return since >= 86'400'000 && RuleUtils::GuildLeagueChallenge();
  }
  static bool IsRunning() {
    auto event = EventInfo::Find(NetObjectManager::Scene(), GuildLeagueCfgLoader::Event());
    return event && event->status == EVENT_STATUS_EXECUTE;
  }
  void ShowEntrance() { SetGrey(ui.m_sure, !MayEnter()); }

  void DoSureClick() {
    if (!MayEnter())
      return GameItemUtil::ShowSystemMessageByLanguage(IsRunning() ? "guild_league_not_you" : "system_91000222");
    Send(JoinEvent{.event = GuildLeagueCfgLoader::Event(), .company = JoinEvent::AsGuild});
    ClosePanel("FactionSelectPanel");
  }
  void DoEventCkick() { Explain(GetLanguageText("GuildLeaguePanel_7")); }
  void OpenKingAllianceByFunctionIcon() { OpenPanel("KingAlliancePanel"); }
};
REGISTER(GuildLeaguePanel);
