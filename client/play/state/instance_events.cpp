// The event of the current instance: its panels and its start.
#include "core/ask.h"
#include "core/managers.h"
#include "core/open_with.h"
#include "core/panels.h"
#include "core/texts/language.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "net/server_time_manager.h"
#include "play/state/scene_data_manager.h"
#include "records/scenes.h"
#include "records/team.h"
#include "records/team_battle.h"
#include "tables/event_rules.h"
#include "tables/event_shows.h"
#include "tables/items.h"
#include "tables/ladder.h"
#include "tables/scene_kind.h"
#include "tables/skill_clones.h"
#include "ui/openings/fights.h"
#include "ui/openings/teams.h"

static EventDefine KindOf(const RuleCfg& rule) { return EventDefine(rule.Int("EventDefine")); }

// ---- entering an instance

bool SceneDataManager::EnterCloneScene(const Ref<NetObject>& scene) {
  // A reference to the stored rule, cleared before the check, so that no rule of an earlier
  // instance survives in a scene of another kind. OnCloneEnd and OnTaskCompleted rely on this.
  Ref<RuleCfg>& rule = Instance()->cloneRuleCfg_;
  rule = nullptr;
  if (!IsFBScene(scene)) return false;
  const int event = scene->Get(prop::EventID);
  rule = FindRule(event);
  // Without a rule only the common panel opens. With a cutscene, StartCloneEvent has to wait, and
  // OnCutSceneEnd calls it later.
  if (!rule) OpenPanel("CloneCommonPanel");
  else if (const std::string film = RuleUtils::GetCutScenes(*rule); film.empty()) StartCloneEvent();
  else PlayCutScene(film);
  return true;
}

// The result tells whether this is a waiting scene, not whether a panel opened. OnMainUIReady
// skips the quiz check when it is true, so a missing rule still returns true.
bool SceneDataManager::EnterPrepareScene(const Ref<NetObject>& scene) {
  if (!IsPrepareScene(scene)) return false;
  Ref<RuleCfg> rule = scene->Get(prop::EventID) > 0 ? FindRule(scene->Get(prop::EventID)) : nullptr;
  if (!rule) return true;
  OpenPanel("CloneCommonPanel");
  OpenWith("PVPPreparePanel", "Init", {rule});
  return true;
}

// The panels of an event, in addition to the common instance panel or instead of it.
struct EventScreens {
  EventDefine kind;
  const char* panel;
  // Closed before the event's own panel opens.
  std::vector<const char*> closes;
  bool notWhileWaiting = false;  // not in the scene where players wait for the event
  // If true, the common instance panel doesn't open at all.
  bool inPlace = false;
};
static const std::vector<EventScreens>& Screens() {
  using enum EventDefine;
  static const char *tasks = "CityTaskUIPanel", *map = "MapNavigationUIPanel";
  static const std::vector<EventScreens> screens{
      {MakinoBattle, "MakinoBattlePanel", {"CityFunctionIconUIPanel", tasks, map, "DroppedItemPanel"}, false, true},
      {WorldChallenge, "WorldChallengePanel", {tasks, map}, false, true},
      {PaoXiao, "BlusterTemplePanel", {}},
      {Trial, "ShiLianMiJingPanel", {}},
      {SheiYuPVP, "SyzfPanel", {}, true},
      {PVP_ARENA, "PVPChaosPanel", {}, true},
      {GrardEntrance, "GuildSculptureUIPanel", {}},
      {GangsLeague, "GuildLeagueFightPanel", {map}},
      {FairyMagicBattlefield, "FairyMagicCombatPanel", {tasks}},
      {FourCityWar, "FourCityBattlegroundPanel", {tasks, map}},
  };
  return screens;
}

// Tells the player which stages were skipped. Only needed for the first stage entered from outside.
static void ShowHeroStage(int event, int before) {
  // The last digit of the event is the stage: event 1203 is stage 3, and the message gets 3 and 2.
  // A last digit of 0 or 1 shows nothing.
  const int stage = event % 10;
  if (before != 0 || stage < 2) return;
  GameItemUtil::TellInWindow(GameItemUtil::GetLanguageThenFormat("HeroFightPanel_1", {stage, stage - 1}));
}

// Compares only the time of day, not the date.
static void CountDownLeague() {
  constexpr int64_t Introduction = 60;
  const DateTime start = ServerTimeManager::ConvertLongToDateTime(NetObjectManager::Scene()->Get(prop::StartTime));
  const auto seconds = [](TimeSpan span) { return span.milliseconds / 1000; };
  // If the event started at 20:00:00 and it is 20:00:25, 25 seconds have passed and the panel
  // counts down the remaining 35. Before the start, and from 60 seconds on, it doesn't open.
  const int64_t passed = seconds(ServerTimeManager::GetCurrDateTime().OfDay()) - seconds(start.OfDay());
  if (passed >= 0 && passed < Introduction)
    OpenWith("LeagueLntroductionPanel", "InitCountDownTime", {int(Introduction - passed)});
}

// Counts down until the timer of the war creates the walls between the camps.
static void CountDownTerritoryWar() {
  // Stays 0 if the rule or a fitting timer is missing. The condition at the end is then false for
  // every time, so no panel opens.
  int64_t wait = 0;
  if (Ref<RuleCfg> war =
          FindRule(ParseInt(ConfigManager::Get<CommonEventShowLoader>()->GetConfig("TerritoryWarPanel"))))
    for (auto& timer : war->RecursiveFindChildByExecute("op_timer"))
      if (!timer->RecursiveFindChildByExecute("exe_create_air_wall").empty()) {
        // The interval is in milliseconds. With 30000 the walls come after 30 seconds, so a player
        // who enters 12 seconds after the start sees 18. Only the first timer that creates walls
        // counts.
        wait = timer->Int("interval") / 1000;
        break;
      }
  const int64_t passed = (ServerTimeManager::GetServerTime() - NetObjectManager::Scene()->Get(prop::StartTime)) / 1000;
  if (passed >= 0 && passed < wait) OpenWith("PlayIntroducePanel", "InitCountDownTime", {int(wait - passed)});
}

// Sets up the screen for the event whose rule EnterCloneScene has stored. It runs directly from
// there, or from OnCutSceneEnd after a cutscene.
void SceneDataManager::StartCloneEvent() {
  const Ref<RuleCfg>& rule = CloneRule();
  if (!rule) return;
  const EventDefine kind = KindOf(*rule);
  auto screens = std::ranges::find(Screens(), kind, &EventScreens::kind);
  const bool known = screens != Screens().end();
  // Opens first, because the calls below may change this panel. Events without an entry in
  // Screens() get only this one.
  if (!known || !screens->inPlace) OpenPanel("CloneCommonPanel");
  // Leaves early, so that the event's ID stays in preCloneEventID_. The next stage then finds a
  // value other than 0 and doesn't show the message again.
  if (kind == EventDefine::HeroChallenge)
    return ShowHeroStage(rule->ID, std::exchange(Instance()->preCloneEventID_, rule->ID));
  if (kind == EventDefine::FourCityWar) CallPanel("CloneCommonPanel", "SetBtnsActiveOrHide", {false});
  if (known) {
    for (const char* panel : screens->closes) ClosePanel(panel);
    // In the waiting scene the event's panel may stay closed, although the panels listed in
    // `closes` have already gone.
    if (!screens->notWhileWaiting || !IsPrepareScene(NetObjectManager::Scene())) OpenPanel(screens->panel);
  }
  if (kind == EventDefine::GangsLeague) CountDownLeague();
  if (kind == EventDefine::FourCityWar) CountDownTerritoryWar();
  if (kind == EventDefine::WorldChallenge)
    if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->RunningSmart(AutoBattle);
  // After any other kind of event, the next hero stage counts as entered from outside again.
  Instance()->preCloneEventID_ = 0;
}

// ---- cutscenes

// Plays a cutscene. The event starts when it ends, or at once if there is no such cutscene.
void SceneDataManager::PlayCutScene(const std::string& name) {
  CallManager("CutsceneManager", "Play", {name});
  // If nothing plays, no end would ever be reported, so the event is raised here. OnCutSceneEnd
  // then starts the instance just as after a real cutscene.
  if (AskManager<bool>("CutsceneManager", "IsPlaying")) return;
  PooledList args{name};
  GameEventManager::RaiseEvent(GameEventTypes::CutsceneEnd, args);
}
void SceneDataManager::OnCutscene(const CutsceneBegins& cutscene) {
  // Stops the walk but keeps its target.
  BreakAutoMove();
  PlayCutScene(cutscene.name);
}
void SceneDataManager::OnCutSceneEnd(GameEventTypes, Args&) {
  // Cutscenes outside instances have no event to start and send no report to the server.
  if (!IsFBScene()) return;
  StartCloneEvent();
  Send(FilmIsOver{});
}

// ---- teams, matches and quests

void SceneDataManager::OnTeamVote(const TeamVote& vote) {
  // Copied, because the buttons' callbacks may run after the message is gone.
  const int event = vote.event;
  // The leader is optional in the message. Without one, the panel gets default values.
  const TeamVote::Leader leader = vote.leader.value_or(TeamVote::Leader());
  switch (vote.kind) {
    case TeamVote::MayFoundTeam:
      return GameItemUtil::CommonMessage({this,
                                             [event] {
        // Drawn once and used twice, so that the new team and the list of teams belong to the same
        // event.
        const int shared = GameItemUtil::random_event(event);
        Send(CreateTeam{shared});
        OpenPanel(SeeTeamsFor{.event = shared});
      }},
          {}, GameItemUtil::GetLanguage("public_39"));
    case TeamVote::MayGoAlone:
      return GameItemUtil::CommonMessage({this,
                                             [event] {
        Send(JoinEvent{.event = event});
        ClosePanel("TeamsPanel");
      }},
          {}, GameItemUtil::GetLanguage("public_41"));
    case TeamVote::Asks:
      // The panel must be open before the two calls that fill it.
      OpenPanel("TeamConfirmPanel");
      CallPanel("TeamConfirmPanel", "Init", {event, leader.seconds});
      CallPanel("TeamConfirmPanel", "SetPlayerInfo", {0, leader.roleKey, leader.name, leader.level, true});
      break;
    case TeamVote::IsDecided: break;
  }
}

void SceneDataManager::OnMatchSearch(const MatchSearch& search) {
  if (search.isOn < 1) return ClosePanel("MaknioMatchPanel");
  const int ladder = ParseInt(ConfigManager::Get<LadderPublicCfgLoader>()->GetCfgValue("EventID"));
  // Doesn't open the panel again if it is already there. A search for the ladder's event doesn't
  // open it either.
  if (!GetPanel("MaknioMatchPanel") && search.event != ladder) OpenPanel(WaitForBattle{.event = search.event});
}

// Reading the stored event also clears it, so a second call returns false until the event is set
// again.
bool SceneDataManager::CheckNeedCloneInfo() {
  const int event = std::exchange(Instance()->sceneEventID_, 0);
  Ref<RuleCfg> rule = event != 0 ? FindRule(event) : nullptr;
  return rule && RuleUtils::CheckNeedCloneInfo(*rule);
}

void SceneDataManager::OnTaskCompleted(const TaskDone& done) {
  // The rule can be null even in an instance, because EnterCloneScene may not have found one.
  if (!IsFBScene() || !cloneRuleCfg_ || KindOf(*cloneRuleCfg_) != EventDefine::TREASURE) return;
  OpenWith("TaskRewardsPanel", "Init", {done.task});
}

// ---- showing a skill that was won in a challenge

void SceneDataManager::OnAddSkillEvent(int event) {
  auto row = ConfigManager::Get<SkillCloneCfgLoader>()->GetConfig(event);
  Ref<NetObject> player = NetObjectManager::MainPlayer();
  // The table names one item for each profession. If the row, the player or the item is missing,
  // the stored skill stays unchanged.
  auto item = row && player ? GameItemUtil::GetItemMainCfg(row->GetItemByProf(player->Get(prop::Prof))) : nullptr;
  // The item's arguments hold the skill's ID as text. The ID is kept until OnAddSkillAnim has
  // shown the skill.
  if (item) Instance()->addSkillID_ = ParseInt(item->CustomArgs);
}
void SceneDataManager::OnAddSkillAnim(Ref<Object> info) {
  OpenWith("SkillOpenUIPanel", "Init", {info});
  // Cleared, so that the same skill doesn't count as new again.
  Instance()->addSkillID_ = 0;
}
