/*
 * Shows a player's rank, remaining entries and monthly reward for the team battle, and starts solo
 * or team matches. Init finds the event and its daily limit, and the later steps rely on both. The
 * reward needs the season month: OnStart requests it if unknown, and the SeasonMonth listener then
 * fills the list. A team match goes through the team leader, or through the teams panel for
 * players without a team. A second class hosts this panel with two related pages as tabs.
 */
#include "core/open_with.h"
#include "net/network_manager.h"
#include "properties/rankings.h"
#include "properties/three_fords.h"
#include "records/events.h"
#include "records/team.h"
#include "records/team_battle.h"
#include "tables/daily_activities.h"
#include "tables/mail.h"
#include "tables/rules.h"
#include "tables/team_battle.h"
#include "tables/team_ranks.h"
#include "things/things.h"
#include "ui/effects/ui_effect.h"
#include "ui/items/quality.h"
#include "ui/items/tips_util.h"
#include "ui/lists/list_rows.h"
#include "ui/openings/teams.h"
#include "ui/pages/tab_host.h"
#include "ui/panel.h"
#include "world/instance_entry.h"

struct DanPrizeCellManifest {
  WIDGET(SImage, icon);
  WIDGET(SImage, frame);
  WIDGET(SImage, bg);
  WIDGET(Text, count);
};
class DanPrizeCell : public CellOf<DanPrizeCellManifest> {};
REGISTER(DanPrizeCell);

struct MakinoBattleMainPanelManifest {
  WIDGET(Text, Segment);
  WIDGET(Text, Rank);
  WIDGET(Text, lastCount);  // today's entries
  WIDGET(Text, prompt);     // the number of battles this month
  WIDGET(SImage, rankbg);
  WIDGET(SImage, ranknum);
  WIDGET(Rect, effect);
  WIDGET(TriggerListener, soloMatch);
  WIDGET(TriggerListener, teamMatch);
  WIDGET(TriggerListener, battleTask);
  WIDGET(TriggerListener, serviceRank);
  WIDGET(TriggerListener, playDesbtn);
  WIDGET(TriggerListener, honor_button);
  WIDGET(TriggerListener, rankaward_button);
  WIDGET(LoopHorizontalScrollView, m_scrollView, DanPrizeCell);  // the rewards for this month so far
};

// The entrance of the team battle: the player's rank, its reward for this month, and the team.
class MakinoBattleMainPanel : public UIBase {
  HANDLER(OnClick);
  MakinoBattleMainPanelManifest ui;
  const Ref<NetObject> player_ = MainPlayer();
  int event_ = 0, allowed_ = 0;  // allowed: entries per day
  int month_ = 0;  // below 1: unknown yet
  ListRows<DropItem> prizes_;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.soloMatch, {this, [this] { DoSoloMatch(); }});
    SetBtnClick(ui.teamMatch, {this, [this] { DoTeamMatch(); }});
    for (auto& [button, panel] :
        {std::pair(ui.battleTask, "MakinoTasMainPanel"), {ui.playDesbtn, "MakinoLntroductionPanel"},
            std::pair(ui.honor_button, "HonourRewardPanel"), std::pair(ui.rankaward_button, "MakinoRankAwardpanel")})
      SetBtnClick(button, {this, [panel] { OpenPanel(panel); }});
    static constexpr int teamBattle = 8;
    SetBtnClick(ui.serviceRank, {this, [] { OpenWith("RankMainPanel", "ShowPanelInfo", {teamBattle}); }});
    prizes_.Use(ui.m_scrollView, {this, &MakinoBattleMainPanel::OnItemShow});
    constexpr int battleOfTeams = 14;
    // Without the activity or its rule, event_ or allowed_ stays 0.
    if (auto activity = ConfigManager::Get<ActiveTimeCfgLoader>()->GetConfig(battleOfTeams)) {
      event_ = activity->EventID;
      if (Ref<RuleCfg> rule = FindRule(event_)) allowed_ = rule->Int("CompletedCount");
    }
    // Must follow the lookup above, because it uses event_ and allowed_.
    ShowEntries();
  }
  void OnStart() override {
    constexpr int shines = 8000073;
    PlayUIEffect(shines, ui.effect, SortTypeEnum::FRONT, true);
    const int needs = ParseInt(ConfigManager::Get<MoBaPublicLoader>()->GetCfgValue("MonthPrizeNeed"));
    // The progress is capped at the goal: with 10 needed and 12 played, the text gets 10 and 10.
    SetText(ui.prompt,
        GameItemUtil::GetLanguageThenFormat(
            "MakinoPanel_6", {std::min(needs, player_->Get(prop::MoBaSchedule)), needs}));
    const int dan = player_->Get(prop::MobaDan), line = player_->Get(prop::MobaLine);
    SetText(ui.Segment, TeamRankText(dan, line));
    SetText(ui.Rank, TeamRankText(dan, line));
    // Image names are built from the rank numbers, so rank 3 uses makino_rank_03.
    SetPhoto(ui.rankbg, Format("makino_rank_0{0}", {dan}));
    SetPhoto(ui.ranknum, Format("makino_num_0{0}", {line}));
    // The prize lookup depends on the month, so the first opening ends here and the listener in
    // Register shows the prizes. Later openings use the month already stored.
    if (month_ < 1) return Send(SeeSeasonMonth());
    ShowPrizes(PrizeOfMonth());
  }
  void Register() override {
    // Counts the entries again when the records change, so the number stays right while the panel
    // is open.
    Listen<EventCounts>(player_, {this, &MakinoBattleMainPanel::ShowEntries});
    Listen<SeasonMonth>({this, [this](const SeasonMonth& now) {
      // An answer that arrives while the panel is hidden is dropped, and month_ stays as it was.
      // The next start then asks again if it is still unknown.
      if (!node->IsActive()) return;
      month_ = now.month;
      if (auto prize = PrizeOfMonth()) ShowPrizes(prize);
    }});
  }

  // Shows what is left, not what is used: 3 allowed and 1 done gives 2.
  void ShowEntries() { SetText(ui.lastCount, allowed_ - EventCounts::Find(player_, event_)->doneToday); }
  std::optional<MobaMonthPrizeCfg> PrizeOfMonth() const {
    // The table is read one month ahead of the stored number: month_ 4 looks up 5. Rank and line
    // complete the key.
    return ConfigManager::Get<MobaMonthPrizeCfgLoader>()->GetMonthPrize(
        month_ + 1, player_->Get(prop::MobaDan), player_->Get(prop::MobaLine));
  }
  void ShowPrizes(const std::optional<MobaMonthPrizeCfg>& prize) {
    // The prize names a mail, and the mail's drop list holds the items. If either is missing, an
    // empty list replaces the old prizes.
    auto letter = prize ? ConfigManager::Get<MailMainCfgLoader>()->GetPrizeCfgByID(prize->MailID) : nullptr;
    prizes_.Open(letter ? letter->dropList : std::vector<DropItem>());
  }
  void OnItemShow(Ref<LoopViewPoolCell> cell, const DropItem& item) {
    auto& row = cell.As<DanPrizeCell>()->ui;
    FillSlot({row.icon, row.bg, row.frame, row.count}, item.ItemID, item.Count);
  }
  void OnClick(int, Ref<Node> cell) {
    if (const DropItem* item = prizes_.At(cell)) TipsUtil::OnlyShowTipsByID(item->ItemID);
  }

  // ---- entering the battle

  bool IsOpen() const {
    // Tells the player why nothing happens, so callers simply return on false.
    if (!ConfigManager::Get<RuleConfigCfgLoader>()->IsEventOutOfTime(event_)) return true;
    GameItemUtil::ShowSystemMessageByLanguage("system_91000222");
    return false;
  }
  void DoSoloMatch() {
    if (IsOpen()) Send(JoinMatch{.event = event_});
  }
  void DoTeamMatch() {
    if (!IsOpen()) return;
    if (player_->Get(prop::TeamID) > 0) {
      // Only the leader can take the team into the battle; other members get a message.
      if (player_->Get(prop::RGuid) == player_->Get(prop::LeaderID))
        return GameItemUtil::EnterMobaClone(player_, event_);
      return GameItemUtil::ShowSystemMessageByLanguage("public_35");
    }
    // The callback sends the request to create a team for this event, then opens the teams panel
    // at the same event. It holds its own copy of the event and needs nothing else from this
    // panel.
    GameItemUtil::CommonMessage({this,
                                    [event = event_] {
      Send(CreateTeam{event});
      OpenPanel(SeeTeamsFor{.event = event});
    }},
        {}, GameItemUtil::GetLanguage("public_39"));
  }
};
REGISTER(MakinoBattleMainPanel);

// The window of the team battle with its related pages, for teams that enter from elsewhere.
class MakinoBattleSelectPanel : public TabHost {
  TABS(TriggerListenerGroup, tabGroup);
  PAGE(GodsBattle, MakinoBattleMainPanel);
  PAGE(HonorAward, HonourRewardPanel);
  PAGE(SeasonalGoals, MakinoRankAwardpanel);
  WAY_OUT(closeBtn);

  void OnStart() override {  // passes its arguments on to all pages
    // Each page gets its own copy of the arguments before TabHost::OnStart runs, so they are in
    // place for any page it opens.
    for (Page* page : {&GodsBattle, &HonorAward, &SeasonalGoals})
      page->arguments.assign(Data().Values().begin(), Data().Values().end());
    TabHost::OnStart();
  }
};
REGISTER(MakinoBattleSelectPanel);
