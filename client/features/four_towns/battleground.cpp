/*
 * Shows the state of the town war while it is fought: a panel with strongholds, boss and kill
 * ranking, and a map with marks. What is fixed, such as the places and the boss's delay, comes
 * from the rules of the event, through TownWar and Comers. What changes comes from records and a
 * property of the scene and the player, and listeners redraw the part concerned. The two sources
 * are joined by the NPC's config ID, which is how a tapped stronghold gets a place to walk to.
 */
#include "entity/registry/entity_manager.h"
#include "net/server_time_manager.h"
#include "play/maps/battle_map.h"
#include "play/state/scene_data_manager.h"
#include "properties/four_towns.h"
#include "records/four_towns.h"
#include "records/scenes.h"
#include "services/guild.h"
#include "tables/event_rules.h"
#include "tables/event_shows.h"
#include "tables/territory.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/openings/fights.h"
#include "ui/text/time_left.h"
#include "ui/widgets/node_looks.h"

// The battlefield of the four towns: its strongholds, the boss between them, and a map.

static Ref<RuleCfg> TownWar() {
  // The table holds the rule's ID as text. The result can be null, so both Comers and the map
  // check it before use.
  return FindRule(ParseInt(ConfigManager::Get<CommonEventShowLoader>()->GetConfig("TerritoryWarPanel")));
}
// Without the rule the list is empty, so callers can loop over it without a check.
static RuleList Comers() { return TownWar() ? TownWar()->RecursiveFindChildByExecute("exe_create_npc") : RuleList(); }
static std::string NameOfNpc(int npc) { return GameItemUtil::GetLanguage("name_" + std::to_string(npc)); }

struct KillRankItemManifest {
  WIDGET(SImage, rankImage);
  WIDGET(Text, rankText);
  WIDGET(Text, nameText);
  WIDGET(Text, killText);
  WIDGET(Text, dieText);
  WIDGET(Text, flagText);
};
class KillRankItem : public CellOf<KillRankItemManifest> {};
REGISTER(KillRankItem);

struct FourCityBattlegroundPanelManifest {
  WIDGET(Rect, details);        // contains a line for each stronghold
  WIDGET(Rect, BossInfoTrans);
  WIDGET(LoopVerticalScrollView, KillDataRankVertScroll, KillRankItem);  // in a frame that a button opens
  WIDGET(Rect, AllBtn);
  WIDGET(TriggerListener, exitBtn);
  WIDGET(TriggerListener, mapBtn);
};

class FourCityBattlegroundPanel : public UIBase {
  OPERATION(HideOrShowAllBtn);
  HANDLER(PathFindToBossClick);
  HANDLER(OpenCityWarData);
  HANDLER(HideCityWarData);
  HANDLER(OnDetasilsClick);

  FourCityBattlegroundPanelManifest ui;
  Ref<NetObject> scene_ = NetObjectManager::Scene();
  int64_t BossRefreshInterval_ = 0;  // in milliseconds
  int BossConfigID_ = 0;
  Vec3 BossPosition_{0};

  void Init() override {
    ReadManifest(ui);
    SetBtnClick(ui.exitBtn, {this, [] { Send(LeaveInstance{}); }});
    SetBtnClick(ui.mapBtn, {this, [] { OpenPanel("RegionalMapPanel"); }});
    // The delay is taken from the first creator that isn't a tower, even if that one names no NPC.
    // ID and place come from the first with an ID above 0. If A has delay 60000 and ID 0, and B
    // has delay 90000 and ID 12, the result is 60000 with B's ID and place.
    bool knowsInterval = false;
    for (auto& create : Comers())
      if (!RuleUtils::IsTower(*create)) {
        if (!knowsInterval) BossRefreshInterval_ = ParseLong(create->GetProp("delay"));
        knowsInterval = true;
        BossConfigID_ = RuleUtils::ConfigOf(*create);
        BossPosition_ = RuleUtils::PlaceOf(*create);
        if (BossConfigID_ > 0) break;
      }
    ui.KillDataRankVertScroll->SetHandler({this, &FourCityBattlegroundPanel::ShowFighter});
  }
  void OnStart() override {
    ShowBoss();
    ShowStrongholds();
  }
  void Register() override {
    Listen<StrongholdCamps>(scene_, {this, &FourCityBattlegroundPanel::ShowStrongholds});
    // Changes are ignored while the ranking is closed. None is lost, as OpenCityWarData reads the
    // record again.
    Listen<TownFighters>(MainPlayer(), {this, [this] {
      if (Ranking()->IsActive()) ShowFighters();
    }});
    Listen(scene_, prop::Temp64, {this, &FourCityBattlegroundPanel::ShowBoss});
    Listen<WarResults>({this, [](const WarResults& told) {
      // That panel is open because it has asked for the results itself.
      if (GetPanel("TerritoryWarSettlementPanel")) return;
      // The results travel with the opening, so the new panel can show them without asking the
      // server.
      OpenPanel(TellWarResults{.results = ValuesOf(told)});
    }});
  }

  // ---- the boss

  int64_t FallenSince() const { return scene_->Get(prop::Temp64); }
  void ShowBoss() {
    const bool isDead = FallenSince() > 0;
    const Ref<Node> boss = ui.BossInfoTrans->node;
    SetGrey({boss, "photo"}, isDead);
    SetActive({boss, "alive"}, !isDead);
    SetActive({boss, "dead"}, isDead);
    // The countdown ends one interval after the fall: with a fall at 1,000,000 and an interval of
    // 300,000 it ends at 1,300,000. Both must be in milliseconds.
    if (isDead)
      ShowTimeLeft({boss, "dead"}, FallenSince() + BossRefreshInterval_, {.form = TimeForm::Units, .goesOn = true});
  }
  void GoTo(Vec3 place, int npc) {
    if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopSmart();
    SceneDataManager::SetNextStageAutoMoveTarget(place, npc, true);
  }
  void PathFindToBossClick() {
    // A fallen boss isn't at its place, so a message replaces the walk.
    if (FallenSince() > 0) return GameItemUtil::ShowSystemMessageByLanguage("system_91000337");
    GoTo(BossPosition_, BossConfigID_);
  }

  // ---- the strongholds

  void ShowStrongholds() {
    auto all = StrongholdCamps::Of(scene_);
    for (int i = 0; auto& line : ui.details->node->Children()) {
      const bool isThere = i < all.Count();
      const StrongholdCamps hold = all[i++];
      if (isThere) {
        auto town = ConfigManager::Get<TerritoryCityCfgLoader>()->GetConfigByTowerID(hold.npc);
        SetText({line, "name"},
            NameOfNpc(hold.npc) +
                (town ? "(" + GetLanguageText("Territory_CityName_" + std::to_string(town->CityID)) + ")" : ""));
      }
      // Camps count from 1; anything lower means that nobody holds the place.
      SetText({line, "state"},
          !isThere || hold.camp < 1 ? GetLanguageText("NoPeople")
                                    : GetLanguageText("Territory_GuildName_" + std::to_string(hold.camp)));
      SetActive({line, "state/already"}, isThere && hold.taken > 0);
      const int health = isThere ? hold.health : 100;
      SetText({line, "hpratio"}, std::to_string(health) + "%");
      // The slider takes a share, the text a percentage: health 45 gives 0.45 and "45%".
      SetSlider({line, "hp"}, float(health) / 100);
    }
  }
  void OnDetasilsClick(int, Ref<Node> line) {
    const auto all = StrongholdCamps::Of(scene_);
    // A line's place among its neighbours equals its row in the record, the same order that
    // ShowStrongholds fills in. Without a matching row npc is 0, and the check in the loop keeps
    // that from matching a creator without an ID.
    const int place = PlaceInRow(ui.details, line), npc = place >= 0 && place < all.Count() ? all[place].npc : 0;
    for (auto& create : Comers())
      if (npc > 0 && RuleUtils::ConfigOf(*create) == npc) return GoTo(RuleUtils::PlaceOf(*create), npc);
  }

  // ---- the ranking of kills

  Ref<Node> Ranking() const { return ui.KillDataRankVertScroll->node->Above(); }
  void OpenCityWarData() {
    SetActive(Ranking(), true);
    ShowFighters();
  }
  void HideCityWarData() { SetActive(Ranking(), false); }
  void ShowFighters() {
    const int count = TownFighters::Of(MainPlayer()).Count();
    ui.KillDataRankVertScroll->ResumeInPlace(count);
  }
  void ShowFighter(Ref<LoopViewPoolCell> cell, int index) {
    auto& row = cell.As<KillRankItem>()->ui;
    // The record's order is the ranking, as nothing is sorted here: row 0 gets rank 1.
    const TownFighters fighter = TownFighters::Of(MainPlayer())[index];
    Guild::ShowRank(row.rankText, row.rankImage, index + 1);
    SetText(row.nameText, PlainText(fighter.name));
    SetText(row.killText, fighter.kills);
    SetText(row.dieText, fighter.deaths);
    SetText(row.flagText, fighter.strongholds);
  }

  void HideOrShowAllBtn(bool isVisible) { SetActive(ui.AllBtn, isVisible); }
};
REGISTER(FourCityBattlegroundPanel);

// The map: the owners of the strongholds, and the places of the camps and the boss.
class RegionalMapPanel : public BattleMap {
  std::map<int, Vec3> campPosDic_, occupyPosDic_;  // by camp; by the stronghold's config ID

  void Init() override {
    BattleMap::Init();
    // Without the rule both maps stay empty, and ShowMarks then draws no marks.
    if (!TownWar()) return;
    // emplace doesn't overwrite, so if a camp has several such places, the first one found is
    // marked.
    for (auto& born : TownWar()->RecursiveFindChildByExecute("op_born"))
      campPosDic_.emplace(born->Int("camp"), RuleUtils::PlaceOf(*born));
    // Creators that aren't towers are kept as well. ShowMarks depends on that, because it finds
    // the boss in this same map.
    for (auto& create : Comers())
      if (const int npc = RuleUtils::ConfigOf(*create)) occupyPosDic_.emplace(npc, RuleUtils::PlaceOf(*create));
  }
  void Register() override { Listen<StrongholdCamps>(NetObjectManager::Scene(), {this, &RegionalMapPanel::ShowMarks}); }
  void ShowMarks() override {
    constexpr int warBoss = 3002285;
    // ShowMarks runs again at each change of the record, so the old marks must go first or they
    // would pile up.
    ClearMarks();
    auto camps = ConfigManager::Get<TerritoryCampCfgLoader>();
    for (auto& [camp, place] : campPosDic_) {
      const Ref<Node> mark = Mark("camp", place);
      if (auto row = camps->GetConfigByCampID(camp)) SetPhoto(mark, row->BornIcon);
    }
    for (const StrongholdCamps& hold : StrongholdCamps::Of(NetObjectManager::Scene())) {
      // A stronghold that no creator places has no known position and gets no flag.
      const auto place = occupyPosDic_.find(hold.npc);
      if (place == occupyPosDic_.end()) continue;
      const Ref<Node> flag = Mark("occupy_icon", place->second);
      // A camp without a table row, which covers strongholds that nobody holds if 0 has none, gets
      // the picture "no_occupy".
      auto row = camps->GetConfigByCampID(hold.camp);
      SetPhoto({flag, "build_icon"}, row ? row->OccupyIcon : "no_occupy");
      SetText({flag, "name/Text"}, NameOfNpc(hold.npc));
    }
    if (auto boss = occupyPosDic_.find(warBoss); boss != occupyPosDic_.end()) Place("boss", boss->second);
  }
  HANDLER(DoExit);
  void DoExit() { OnDestroyEvent(); }  // the panel is made again at each opening
};
REGISTER(RegionalMapPanel);
