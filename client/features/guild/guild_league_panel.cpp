/*
 * Shows the weekly league, either as a preview with the guilds in groups or as the current round
 * with its matches, and lets the player join. LeagueDay brings the day, which decides between the
 * two views; LeagueGuilds fills the groups, and LeagueMatches the matches. The handlers also
 * collect three flags: whether the guild has a match, whether that is decided, and whether the
 * league is running. Each handler that sets a flag ends in ShowEntrance, which greys the button
 * according to MayEnter.
 */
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
  WIDGET(Rect, m_predict);        // shown before the league: the times, and five groups, each with names and a note
  WIDGET(Text, m_predictTitleTime);
  WIDGET(Text, m_predictTime);
  WIDGET(Text, rankStartText);
  WIDGET(Text, rankFinishText);
  WIDGET(Rect, m_predicting);     // shown during the league: the current round and the matches
  WIDGET(Text, m_predictingTime);
  WIDGET(Text, m_predictingText);
  WIDGET(Text, startText);
  WIDGET(Text, finishText);
  WIDGET(Rect, m_content);        // contains five columns with two matches each
  WIDGET(TriggerListener, m_sure);
  WIDGET(TriggerListener, m_explain);
};

// The league of guilds. Its matches take place once a week, in two rounds.
class GuildLeaguePanel : public UIBase {
  HANDLER(OpenKingAllianceByFunctionIcon);

  static constexpr int groups = 5;
  enum EVENT_STATUS { EVENT_STATUS_EXECUTE = 4, EVENT_STATUS_AWARD = 5 };
  GuildLeaguePanelManifest ui;
  // -1 until the first LeagueDay message arrives.
  int openDay_ = -1;
  bool hasMatch_ = false;   // the player's guild has a match
  bool isDecided_ = false;  // that match is decided
  bool isRunning_ = false;   // the league is running

  static Ref<RuleCfg> League() { return FindRule(GuildLeagueCfgLoader::Event()); }
  // Gives empty times if the rule isn't found, so callers can use the result without a null test.
  // OnDay then finds no windows and changes neither view.
  static RuleTimes Times() { return League() ? League()->Times() : RuleTimes(); }

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_sure, {this, [this] { DoSureClick(); }});
    SetBtnClick(ui.m_explain, {this, [this] { ExplainRules(); }});
  }
  void OnStart() override {
    // Draws what the client already has, before asking for the current league. The listener calls
    // the same method again when the record changes.
    OnRecordRankingLeague();
    Send(SeeLeague());
  }
  void Register() override {
    whileOpen_.Listen<LeagueDay>({this, &GuildLeaguePanel::OnDay});
    Listen<LeagueGuilds>(MainPlayer(), {this, &GuildLeaguePanel::OnRecordRankingLeague});
    Listen<LeagueMatches>(MainPlayer(), {this, &GuildLeaguePanel::OnRecordFightGuild});
    whileOpen_.Listen<EventInfo>(
        NetObjectManager::Scene(), NetObject::RecordCallback{this, &GuildLeaguePanel::OnEventInfoStateChanged});
  }

  void OnDay(const LeagueDay& league) {
    openDay_ = league.day;
    // Status 4 means running, and 5 or more means not running. A lower status leaves the flag as
    // it was.
    if (auto event = EventInfo::Find(NetObjectManager::Scene(), GuildLeagueCfgLoader::Event()))
      if (event->status >= EVENT_STATUS_EXECUTE) isRunning_ = event->status == EVENT_STATUS_EXECUTE;
    const RuleTimes times = Times();
    // Both views read the windows of rounds 0 and 1, so at least two entries are needed.
    if (times.WeekTimes.size() > 1) {
      const bool isOn = times.isRoundOver(openDay_);
      SetActive(ui.m_predict, !isOn);
      SetActive(ui.m_predicting, isOn);
      if (isOn) ShowRounds(times);
      else ShowWaiting(times);
    }
    ShowEntrance();
    OnRecordRankingLeague();  // whether the last group is known depends on the day
  }
  // `round` counts from 0 and must be below the size of WeekTimes; OnDay has checked that for
  // rounds 0 and 1.
  static std::string Window(const RuleTimes& times, size_t round) {
    return times.WeekTimes[round].StrStartTime + "-" + times.WeekTimes[round].StrFinishTime;
  }
  // Joins a prefix for the week with the text of the weekday. With `openDay_` 6 the second key is
  // "GuildLeaguePanel_csz_6".
  std::string Day(const char* week) const {
    return GetLanguageText(week) + GetLanguageText("GuildLeaguePanel_csz_" + std::to_string(openDay_));
  }
  void ShowWaiting(const RuleTimes& times) {
    const std::string day = Day(times.isBeforeLeague(openDay_) ? "GuildLeaguePanel_12" : "GuildLeaguePanel_11");
    SetText(ui.m_predictTitleTime, day + "19:00");
    SetLanguageTextFormat(ui.m_predictTime, "GuildLeaguePanel_13", {day});
    SetText(ui.rankStartText, Window(times, 0));
    SetText(ui.rankFinishText, Window(times, 1));
  }
  void ShowRounds(const RuleTimes& times) {
    SetLanguageTextFormat(ui.m_predictingTime, "GuildLeaguePanel_13", {Day("GuildLeaguePanel_11")});
    const bool isFirst = times.isInRound(0, openDay_), rests = times.isRoundRest(openDay_);
    // Marks the window of the round that is being played in green.
    const auto now = [&](size_t round) { return "<color=#00FF00>" + Window(times, round) + "</color>"; };
    SetText(ui.m_predictingText,
        GetLanguageText(isFirst ? "GuildLeaguePanel_8"
                : rests         ? "GuildLeaguePanel_9"
                                : "GuildLeaguePanel_10"));
    // In the first round the first window is green and the second plain. In the rest between them
    // the first is replaced by a text and the second stays plain. After that the second is green.
    SetText(ui.startText, isFirst ? now(0) : GetLanguageText("GuildLeaguePanel_6"));
    SetText(ui.finishText, isFirst || rests ? Window(times, 1) : now(1));
    // Asked for here and not in OnStart, because the matches belong to this view. The answer goes
    // to OnRecordFightGuild.
    Send(SeeLeagueMatches());
  }

  // Shows the guilds by group. The last group is only known on the day of the league, from a certain hour on.
  void OnRecordRankingLeague() {
    std::vector<std::string> names;
    for (const LeagueGuilds& guild : LeagueGuilds::Of(MainPlayer())) names.push_back(guild.name);
    const bool isTold = Times().isAfterLeague(openDay_) && RuleTimes::RankTime();
    // While there are no names and the last group isn't told, the prompt is left as it is.
    if (isTold || !names.empty()) SetActive({ui.m_predict->node, "d/prompt"}, !isTold);
    // In a column the names start at child 2, and the last child is the note. A column with 7
    // children has names in children 2 to 5, so it takes four guilds.
    constexpr int firstName = 2;
    // Runs on through all groups: with four names in each column, the second group starts at name
    // 4.
    size_t next = 0;
    // Child 0 of the view isn't a group, hence the `group + 1`. The second condition keeps the
    // loop within a layout that has fewer columns.
    for (int group = 0; group < groups && group + 1 < ui.m_predict->node->ChildCount(); ++group) {
      const Ref<Node>& column = ui.m_predict->node->Child(group + 1);
      const int last = column->ChildCount() - 1;
      // The note is a placeholder for a group, shown just while no guild at all is known.
      SetText(column->Child(last), names.empty() ? GetLanguageText("OneTimeLeague_" + std::to_string(group)) : "");
      for (int i = firstName; i < last; ++i, ++next)
        SetText(column->Child(i), next < names.size() && (group + 1 < groups || isTold) ? PlainText(names[next]) : "");
    }
  }

  // The result of a match. A guild without an opponent wins.
  static int ResultOf(const LeagueMatches& match) {
    // 0 means that guild A wins, 1 that guild B wins, and -1 that there is no winner. If just A is
    // missing the result is 1, if just B is missing it is 0, and with both missing it is -1,
    // whatever the record says.
    if (match.nameA.empty() || match.nameB.empty())
      return match.nameA.empty() && match.nameB.empty() ? -1 : match.nameA.empty() ? 1 : 0;
    return match.result;
  }
  void OnRecordFightGuild() {
    const std::string own = MainPlayer()->Get(prop::GuildName);
    std::vector<LeagueMatches> all;
    for (const LeagueMatches& match : LeagueMatches::Of(MainPlayer())) all.push_back(match);
    const auto isOwn = [&](const LeagueMatches& match) { return match.nameA == own || match.nameB == own; };
    // An empty record changes neither the flags nor the matches on show.
    if (!all.empty()) {
      hasMatch_ = std::ranges::any_of(all, isOwn);
      isDecided_ = false;  // the old value may be from another round
      // Results outside -1 to 1 are skipped. If the guild has several matches in the list, the
      // last one with a usable result counts.
      for (const LeagueMatches& match : all)
        if (const int result = ResultOf(match); isOwn(match) && result >= -1 && result <= 1) isDecided_ = result >= 0;
      size_t next = 0;
      // Children 3 and 4 of a column are its matches, so the first column shows matches 0 and 1
      // and the second 2 and 3. A missing child is logged and uses up no match. Slots left over
      // get an empty match, which clears their old names and marks.
      for (const Ref<Node>& column : ui.m_content->node->Children())
        for (int place : {3, 4})
          if (place >= column->ChildCount()) LogError("tnp超过了transform子物体的个数" + column->name);
          else ShowMatch(column->Child(place), next < all.size() ? all[next] : LeagueMatches{}), ++next;
    }
    ShowEntrance();
  }
  static void ShowMatch(const Ref<Node>& slot, const LeagueMatches& match) {
    const Color winner{0, 0, 1, 1}, newColor{150 / 255.0f, 70 / 255.0f, 15 / 255.0f, 1};
    const int result = ResultOf(match);
    SetText({slot, "name1"}, PlainText(match.nameA));
    SetText({slot, "name2"}, PlainText(match.nameB));
    SetTextColor({slot, "name1"}, result == 0 ? winner : newColor);
    SetTextColor({slot, "name2"}, result == 1 ? winner : newColor);
    // The sides are children 0 and 2 of the slot, and `side / 2` turns them into the results 0 and
    // 1. With the result -1 both marks are hidden.
    for (const int side : {0, 2})  // the winner's mark is the first child of a side
      if (side < slot->ChildCount() && slot->Child(side)->ChildCount() > 0)
        slot->Child(side)->Child(0)->SetActive(result == side / 2);
  }

  void OnEventInfoStateChanged(Ref<NetObject> scene, const std::string&, NetObjectRecordChangeTypes change, int row,
      int column, const Variant&) {
    constexpr int status = 2;
    // Other columns and other kinds of change have no effect on the entrance. Column 2 holds the
    // status.
    if (change != NetObjectRecordChangeTypes::SetValue || column != status) return;
    const EventInfo event = EventInfo::Of(scene)[row];
    if (event.rule != GuildLeagueCfgLoader::Event()) return;
    isRunning_ = event.status < EVENT_STATUS_AWARD;
    ShowEntrance();
  }

  bool MayEnter() const {
    // The flags come first, so that GuildLeagueChallenge, which can show a message, isn't called
    // when there is no match to join anyway.
    if (isDecided_ || !isRunning_ || !hasMatch_) return false;
    // Both times are turned into milliseconds. The difference must be at least 86,400,000, which
    // is 24 hours.
    const int64_t since = ServerTimeManager::GetCurrDateTime().Milliseconds() -
        ServerTimeManager::ConvertDoubleToDateTime(MainPlayer()->Get(prop::GuildTime)).Milliseconds();
    // GuildLeagueChallenge tells the player what is missing.
    return RuleUtils::GuildLeagueChallenge() && since >= 86'400'000;
  }
  void ShowEntrance() { SetGrey(ui.m_sure, !MayEnter()); }

  void DoSureClick() {
    // Evaluates the conditions again at the press instead of relying on the look of the button.
    if (!MayEnter()) return;
    Send(JoinEvent{.event = GuildLeagueCfgLoader::Event(), .company = JoinEvent::AsGuild});
    Close();
    ClosePanel("FactionSelectPanel");
  }
  void ExplainRules() { Explain(GetLanguageText("GuildLeaguePanel_7")); }
  void OpenKingAllianceByFunctionIcon() { OpenPanel("KingAlliancePanel"); }
};
REGISTER(GuildLeaguePanel);
