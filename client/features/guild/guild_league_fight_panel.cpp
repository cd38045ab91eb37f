#include "combat/rules/league_dialog.h"
#include "play/maps/battle_map.h"
#include "records/scenes.h"
#include "records/sides.h"
#include "services/guild.h"
#include "tables/guild_league.h"
#include "tables/rules.h"
#include "tables/things.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/text/time_left.h"

struct GuildLeagueFightPanelManifest {
  WIDGET(Text, timeLeft);
  WIDGET(TriggerListener, m_mapBtn);
  WIDGET(Rect, m_up);    // the player's own guild,
  WIDGET(Rect, m_down);  // and the other
};

// Over the field where two guilds meet: how many they are, how many places they hold, and how much they have gathered.
class GuildLeagueFightPanel : public UIBase {
  HANDLER(DoMapClick);
  OPERATION(MapBtnHideOrShow);
  GuildLeagueFightPanelManifest ui;
  Ref<NetObject> scene = NetObjectManager::Scene();

  void Init() override { ReadManifest(ui); }
  void OnStart() override {
    if (const Ref<RuleCfg> event = FindRule(scene->Get(prop::EventID)))
      ShowTimeLeft(ui.timeLeft, scene->Get(prop::StartTime) + ParseLong(event->GetProp("ExecuteTime")) * 1000,
          {.form = TimeForm::Minutes});
    ShowGuilds();
  }
  void Register() override {
    Listen<LeagueInfo>(scene, {this, &GuildLeagueFightPanel::ShowGuilds});
    Listen(MainPlayer(), prop::Camp, {this, &GuildLeagueFightPanel::ShowGuilds});
  }
  void ShowGuilds() {
    const int target = ParseInt(RuleUtils::GuildLeague()), own = MainPlayer()->Get(prop::Camp);
    for (const LeagueInfo& guild : LeagueInfo::Of(scene)) {
      const Ref<Node> block = (guild.camp == own ? ui.m_up : ui.m_down)->node;
      SetText({block, "name"},
          Format(guild.camp == RedSide ? "<color=#F0A08C>{0}</color>" : "<color=#8CC8EA>{0}</color>",
              {PlainText(guild.guild)}));
      SetActive({block, "red"}, guild.camp == RedSide);
      SetActive({block, "blue"}, guild.camp == BlueSide);
      SetText({block, "population"}, guild.players);
      SetText({block, "place"}, guild.places);
      SetText({block, "resource"}, Format("{0}/{1}", {std::min(guild.resources, target), target}));
    }
  }
  void DoMapClick() { OpenPanel("GuildLeagueMapPanel"); }
  void MapBtnHideOrShow(bool show) { SetActive(ui.m_mapBtn, show); }
};
REGISTER(GuildLeagueFightPanel);

// Who holds which place, and where the two camps are.
class GuildLeagueMapPanel : public BattleMap {
  void Register() override { Listen<LeagueFlags>(NetObjectManager::Scene(), {this, &GuildLeagueMapPanel::ShowMarks}); }
  void ShowMarks() override {
    ClearMarks();
    if (LeagueFlags::Of(NetObjectManager::Scene()).Count() == 0) return;
    for (int camp : {RedSide, BlueSide})
      if (Ref<Node> mark = Mark(camp == RedSide ? "red_camp" : "blue_camp", RuleUtils::GuildLeagueBorn(camp)))
        SetText({mark, "Text"},
            GetLanguageText(camp == MainPlayer()->Get(prop::Camp) ? "GuildLeagueMapPanel_2" : "GuildLeagueMapPanel_1"));
    for (const LeagueFlags& flag : LeagueFlags::Of(NetObjectManager::Scene()))
      Mark(flag.holder == RedSide       ? "red_occupy"
              : flag.holder == BlueSide ? "blue_occupy"
                                        : "no_occupy",
          {flag.x, 0, flag.z});
  }
};
REGISTER(GuildLeagueMapPanel);

struct LeaguesettlementCellManifest {
  WIDGET(Text, ranking_Value);
  WIDGET(SImage, rank_3);
  WIDGET(Text, name);
  WIDGET(Text, kill);
  WIDGET(Text, daeth);
  WIDGET(Text, flag);
  WIDGET(Text, buildup);
};
class LeaguesettlementCell : public CellOf<LeaguesettlementCellManifest> {};
REGISTER(LeaguesettlementCell);

struct LeaguesettlementPanelManifest {
  WIDGET(Rect, m_success);
  WIDGET(Rect, m_loser);
  WIDGET(LoopVerticalScrollView, m_guildListLVSV, LeaguesettlementCell);
  WIDGET(Text, m_why);
};
// How two guilds have done against each other, and what that is worth.
class LeaguesettlementPanel : public UIBase {
  OPERATION(Init);
  HANDLER(DoExitClick);
  LeaguesettlementPanelManifest ui;
  int success = 0;

  void Init() override {
    ReadManifest(ui);
    ui.m_guildListLVSV->SetHandler({this, &LeaguesettlementPanel::ShowGuild});
  }
  void Init(QuickVarList& args) {
    const auto [result] = ArgumentsAs<int>(args);
    success = result > 0;
    SetActive(ui.m_success, success == 1);
    SetActive(ui.m_loser, success == 0);
    ShowAll();
  }
  void OnStart() override { Send(SeeLeague()); }
  void Register() override { Listen<LeagueGuilds>(MainPlayer(), {this, &LeaguesettlementPanel::ShowAll}); }
  void ShowAll() {
    ui.m_guildListLVSV->ResumeInPlace(LeagueRanks::Of(MainPlayer()).Count());
    ShowWhy();
  }
  // The places decide it; when both have gathered the same, who has felled more, and then who stood higher before.
  void ShowWhy() {
    int own = 0, other = 0, felled = 0, fallen = 0;
    for (const LeagueInfo& side : LeagueInfo::Of(NetObjectManager::Scene()))
      (side.camp == MainPlayer()->Get(prop::Camp) ? own : other) = side.resources;
    for (const LeagueRanks& guild : LeagueRanks::Of(MainPlayer()))
      (guild.guild == MainPlayer()->Get(prop::GuildName) ? felled : fallen) = guild.kills;
    const char* why = own != other ? "league_by_places" : felled != fallen ? "league_by_felled" : "league_by_standing";
    SetText(ui.m_why, GameItemUtil::GetLanguageThenFormat(why, {own, other, felled, fallen}));
  }
  void ShowGuild(Ref<LoopViewPoolCell> cell, int index) {
    constexpr int guildCoins = 20281004, groupSize = 4, others = 100;
    auto& row = cell.As<LeaguesettlementCell>()->ui;
    const LeagueRanks guild = LeagueRanks::Of(MainPlayer())[index];
    const int place =
        std::max(0, LeagueGuilds::Of(MainPlayer()).IndexOf(&LeagueGuilds::name, MainPlayer()->Get(prop::GuildName)));
    Guild::ShowRank(row.ranking_Value, row.rank_3, index + 1);
    SetText(row.name, PlainText(guild.guild));
    SetText(row.kill, guild.kills);
    SetText(row.daeth, guild.deaths);
    SetText(row.flag, guild.flags);
    const bool hasWon = (guild.guild == MainPlayer()->Get(prop::GuildName)) == (success == 1);
    auto prize = ConfigManager::Get<GuildLeaguePrizeCfgLoader>()->GetValue(
        place / groupSize, hasWon, index < 3 ? index + 1 : others);
    const auto things = GameItemUtil::AnalyseItemString(prize ? prize->Prize : "");
    const bool isInCoins = !things.empty() && things.front().thing == guildCoins;
    SetText(row.buildup, isInCoins ? std::to_string(things.front().count) : "");
  }
  void DoExitClick() {
    Send(LeaveInstance{});
    Close();
  }
};
REGISTER(LeaguesettlementPanel);
