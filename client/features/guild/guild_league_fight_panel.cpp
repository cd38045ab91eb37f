/*
 * Accompanies a match of two guilds with a panel of live numbers, a map of the places and a final
 * result list. The live numbers come from the LeagueInfo record of the scene: OnStart fills both
 * blocks, OnInfo changes single numbers, and OnUpdate redraws the resources on a timer. The map
 * redraws its marks from the LeagueFlags record. The result panel combines the ranks of the match,
 * the player's place in the league and a table of prizes.
 */
#include "combat/rules/league_dialog.h"
#include "play/maps/battle_map.h"
#include "records/scenes.h"
#include "records/sides.h"
#include "services/guild.h"
#include "tables/guild_league.h"
#include "tables/rules.h"
#include "tables/things.h"
#include "ui/lists/loop_scroll_view.h"

struct GuildLeagueFightPanelManifest {
  WIDGET(TriggerListener, m_mapBtn);
  WIDGET(Rect, title);   // contains the names of both guilds
  WIDGET(Rect, m_up);    // the player's guild
  WIDGET(Rect, m_down);  // the other guild
};

// Shown during a match of two guilds: their numbers of players and places, and their resources.
class GuildLeagueFightPanel : public UIBase {
  HANDLER(DoExitClick);
  OPERATION(MapBtnHideOrShow);
  GuildLeagueFightPanelManifest ui;
  // Fetched once when the panel is made; the listener and all later reads use this same object.
  Ref<NetObject> scene_ = NetObjectManager::Scene();
  double sinceShown_ = 0;

  // The target is stored as text in the rules, hence the ParseInt. Reaching it exactly counts as
  // done.
  static bool IsDone(const LeagueInfo& guild) { return guild.resources >= ParseInt(RuleUtils::GuildLeague()); }
  static bool IsSide(int camp) { return camp == RedSide || camp == BlueSide; }

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_mapBtn, {this, [] { OpenPanel("GuildLeagueMapPanel"); }});
  }
  void OnStart() override {
    // Block compares camps with the player's own. For a player on neither side both guilds would
    // land in the lower block.
    if (!IsSide(MainPlayer()->Get(prop::Camp))) return;
    for (const LeagueInfo& guild : LeagueInfo::Of(scene_))
      if (IsSide(guild.camp)) SetTransformGuild(guild);
  }
  void Register() override {
    Listen<LeagueInfo>(scene_, NetObject::RecordCallback{this, &GuildLeagueFightPanel::OnInfo});
  }
  void OnUpdate() override {
    constexpr double pause = 5;
    sinceShown_ += FrameClock::FrameTime();
    if (sinceShown_ < pause) return;
    // Starts again from zero instead of subtracting the pause, so after a long frame the resources
    // are drawn once and not several times in a row.
    sinceShown_ = 0;
    for (const LeagueInfo& guild : LeagueInfo::Of(scene_)) ShowResources(guild);
  }
  void OnInfo(
      Ref<NetObject>, const std::string&, NetObjectRecordChangeTypes change, int row, int column, const Variant&) {
    // Column numbers in the LeagueInfo record.
    enum { players = 1, places = 2 };
    // Added or removed rows are ignored; just a changed value gives a row and a column to redraw.
    if (change != NetObjectRecordChangeTypes::SetValue) return;
    const LeagueInfo guild = LeagueInfo::Of(scene_)[row];
    if (column == players) SetText({Block(guild), "population/num"}, guild.players);
    if (column == places) SetText({Block(guild), "place/num"}, guild.places);
    // Checked for a change in any column, so a guild that has reached the target is shown without
    // waiting for the timer.
    if (IsDone(guild)) ShowResources(guild);  // otherwise OnUpdate shows them within five seconds
  }

  // The position depends on the viewer and not on the colour: the player's own guild is in the
  // upper block whether it is red or blue.
  Ref<Node> Block(const LeagueInfo& guild) const {
    return (guild.camp == MainPlayer()->Get(prop::Camp) ? ui.m_up : ui.m_down)->node;
  }
  void ShowResources(const LeagueInfo& guild) const {
    const Variant target = RuleUtils::GuildLeague();
    // Caps the shown value at the target. With a target of 1000, resources of 940 give "940/1000",
    // and 1040 give "1000/1000".
    SetTextFormat({Block(guild), "resource/num"}, "{0}/{1}", {IsDone(guild) ? target : guild.resources, target});
  }
  // Colours and pictures follow the camp, while the block follows the viewer. A blue player sees
  // the own guild above in blue, and the red guild below.
  void SetTransformGuild(const LeagueInfo& guild) const {
    const bool isRed = guild.camp == RedSide;
    const Ref<Node> block = Block(guild);
    // The title has its own two texts, chosen by guild name and not by camp: "Text" for the
    // player's guild, "Text1" for the other.
    SetText({ui.title->node, guild.guild == MainPlayer()->Get(prop::GuildName) ? "Text" : "Text1"},
        Format("<color={0}>{1}</color>", {isRed ? "#90322C" : "#0000FF", PlainText(guild.guild)}));
    SetPhoto(block, isRed ? "League_14" : "League_13");
    SetPhoto({block, "icon"}, isRed ? "League_11" : "League_10");
    SetText({block, "population/num"}, guild.players);
    SetText({block, "place/num"}, guild.places);
    ShowResources(guild);
  }

  void DoExitClick() {
    Send(LeaveInstance{});
    Close();
  }
  void MapBtnHideOrShow(bool show) { SetActive(ui.m_mapBtn, show); }
};
REGISTER(GuildLeagueFightPanel);

// The map of the match: the owner of each place, and the two camps.
class GuildLeagueMapPanel : public BattleMap {
  HANDLER(DoExit);
  void DoExit() { OnDestroyEvent(); }  // the panel is made again at each opening
  void Register() override { Listen<LeagueFlags>(NetObjectManager::Scene(), {this, &GuildLeagueMapPanel::ShowMarks}); }
  void ShowMarks() override {
    enum { nobody = 3 };
    // Each call draws all marks anew, so the old ones must go first. Otherwise a place that
    // changed hands would keep the mark of its former owner as well.
    ClearMarks();
    const int own = MainPlayer()->Get(prop::Camp);
    // Place runs for both camps in any case. The label, which tells the own camp from the other
    // one, is set just for a player who is on a side.
    for (int camp : {RedSide, BlueSide})
      if (Ref<Node> mark = Place(camp == RedSide ? "red_camp" : "blue_camp", RuleUtils::GuildLeagueBorn(camp));
          mark && (own == RedSide || own == BlueSide))
        SetText(mark, GetLanguageText(camp == own ? "GuildLeagueMapPanel_2" : "GuildLeagueMapPanel_1"));
    // Each flag is compared with the three known holders and gets the picture of the one that
    // matches. Another value draws nothing.
    for (const LeagueFlags& flag : LeagueFlags::Of(NetObjectManager::Scene()))
      for (auto [holder, pattern] :
          {std::pair(int(nobody), "no_occupy"), {int(RedSide), "red_occupy"}, {int(BlueSide), "blue_occupy"}})
        if (flag.holder == holder) Mark(pattern, {flag.x, 0, flag.z});
  }
};
REGISTER(GuildLeagueMapPanel);

struct LeaguesettlementCellManifest {
  WIDGET(Text, ranking_Value);
  WIDGET(Text, name);
  WIDGET(Text, kill);
  WIDGET(Text, daeth);
  WIDGET(Text, flag);
  WIDGET(Text, buildup);
};
class LeaguesettlementCell : public CellOf<LeaguesettlementCellManifest> {};
REGISTER(LeaguesettlementCell);

struct LeaguesettlementPanelManifest {
  WIDGET(TriggerListener, m_exit);
  WIDGET(Rect, m_success);
  WIDGET(Rect, m_loser);
  WIDGET(LoopVerticalScrollView, m_guildListLVSV, LeaguesettlementCell);
};
// The result of a match of two guilds, with the rewards.
class LeaguesettlementPanel : public UIBase {
  OPERATION(Init);
  LeaguesettlementPanelManifest ui;
  // 1 for a win and 0 for a defeat. It is also a part of the key in the table of prizes.
  int success_ = 0;

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.m_exit, {this, [this] { DoExitClick(); }});
    ui.m_guildListLVSV->SetHandler({this, &LeaguesettlementPanel::ShowGuild});
  }
  // Receives the result of the match; any positive number is a win. It uses the widgets, so the
  // other Init, which reads the manifest, must have run before.
  void Init(QuickVarList& args) {
    const auto [result] = ArgumentsAs<int>(args);
    success_ = result > 0;
    SetActive(ui.m_success, success_ == 1);
    SetActive(ui.m_loser, success_ == 0);
  }
  void OnStart() override {
    // Empty until the league arrives, because the rewards depend on the guild's place there.
    ui.m_guildListLVSV->Resume(0);
    Send(SeeLeague());
  }
  void Register() override { Listen<LeagueGuilds>(MainPlayer(), {this, &LeaguesettlementPanel::ShowAll}); }
  // Runs when the league arrives, but counts the rows of the ranks, because ShowGuild reads both
  // records.
  void ShowAll() { ui.m_guildListLVSV->ResumeInPlace(LeagueRanks::Of(MainPlayer()).Count()); }
  void ShowGuild(Ref<LoopViewPoolCell> cell, int index) {
    constexpr int guildCoins = 20281004, groupSize = 4, others = 100;
    auto& row = cell.As<LeaguesettlementCell>()->ui;
    const LeagueRanks guild = LeagueRanks::Of(MainPlayer())[index];
    // The place of the player's own guild, so it is the same for each row. `std::max` turns a
    // negative index into 0, which counts as the first group.
    const int place =
        std::max(0, LeagueGuilds::Of(MainPlayer()).IndexOf(&LeagueGuilds::name, MainPlayer()->Get(prop::GuildName)));
    Guild::ShowRank(row.ranking_Value, {row.ranking_Value->node, "rank_3"}, index + 1);
    if (index >= 3) SetText(row.ranking_Value, std::to_string(index + 1) + "st");
    SetText(row.name, PlainText(guild.guild));
    SetText(row.kill, guild.kills);
    SetText(row.daeth, guild.deaths);
    SetText(row.flag, guild.flags);
    // The key is the group in the league, the result, and the rank in this list. At place 5 after
    // a win, the second row looks up (1, 1, 2); rows from the fourth on share the rank 100, as in
    // (1, 1, 100).
    auto prize = ConfigManager::Get<GuildLeaguePrizeCfgLoader>()->GetValue(
        place / groupSize, success_, index < 3 ? index + 1 : others);
    // The array starts with an item and its number. Both must be there, and the item must be the
    // guild coins; otherwise the text stays empty.
    const bool isInCoins = prize && prize->PrizeArray.size() > 1 && prize->PrizeArray[0] == guildCoins;
    SetText(row.buildup, isInCoins ? std::to_string(prize->PrizeArray[1]) : "");
  }
  void DoExitClick() {
    Send(LeaveInstance{});
    Close();
  }
};
REGISTER(LeaguesettlementPanel);
