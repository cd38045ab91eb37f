// The end of instances. Each kind has its own result panel.
#include "core/ask.h"
#include "core/open_with.h"
#include "core/panels.h"
#include "net/network_manager.h"
#include "play/cameras/free_cam_third_person_controller.h"
#include "play/state/scene_data_manager.h"
#include "records/arena.h"
#include "records/scenes.h"
#include "records/sides.h"
#include "tables/event_rules.h"
#include "tables/named.h"
#include "tables/rules.h"
#include "tables/scene_kind.h"
#include "ui/openings/fights.h"
#include "ui/panels/panel_manager.h"

namespace {
// The order here has no meaning. The order of the arguments comes from the list in each Screen.
enum Value { Event, Success, Time, Drop, Experience };  // values that a panel can get

struct Screen {
  const char* panel;
  // Passed to the operation in exactly this order, so it must match what the panel expects.
  std::vector<Value> values;
  // If empty, the panel only opens and gets no values, as for FourCityWar.
  const char* operation = "Init";
};
using enum EventDefine;

// For victory and defeat.
const std::map<EventDefine, Screen> ends{
    {GrardEntrance, {"GuardSettlePanel", {Time, Success}}},
    {GangsLeague, {"LeaguesettlementPanel", {Success}}},
    {RankArena, {"ArenaSettlementPanel", {Time}, "SetFinishTime"}},
    {FairyMagicBattlefield, {"FairyMagicPersonalSettlementPanel", {Time, Drop}}},
    {FourCityWar, {"TerritoryWarSettlementPanel", {}, ""}},
};
// Used only after a victory, and only for kinds that OnCloneEnd hasn't handled before. Two kinds
// may share a panel, as Ruin and Faction_Clone do.
const std::map<EventDefine, Screen> victories{
    {NanTian, {"NTSDWinPanel", {Event, Time, Experience}}},
    {PaoXiao, {"MingJieSYWinPanel", {Time, Drop}}},
    {HeroChallenge, {"YingXiongTiaoZhanWinPanel", {Event, Time, Drop}}},
    {Ruin, {"YiWangFeiXuWinPanel", {Event, Time, Drop}}},
    {Faction_Clone, {"YiWangFeiXuWinPanel", {Event, Time, Drop}}},
    {DoRob, {"ShanZeiChaoXueWinPanel", {Event, Time, Experience, Drop}}},
    {SkillChallenge, {"SkillFightWinPanel", {Event, Time}}},
    {RuneTower, {"FuWenTaWinPanel", {Event, Time, Drop}}},
    {HuanYe, {"HuanYeLCWinPanel", {Time, Drop}}},
    {LaoJunGround, {"LaoJunWinPanel", {Event, Time, Drop}}},
};

std::string GainedExperience() {  // the instance's panel adds the text to the arguments
  constexpr int CLONE_PROP_REC_EXP = 1;
  return AskPanel<std::string>("CloneCommonPanel", "GetCloneProp", {CLONE_PROP_REC_EXP, true});
}

Variant Told(Value value, const EventOver& end) {
  switch (value) {
    case Event: return end.event;
    case Success: return end.isWon;
    case Time: return end.finishTime;
    case Drop: return end.prizes;
    case Experience: return GainedExperience();
  }
  return {};
}
void Show(const Screen& screen, const EventOver& end) {
  // Stops if the panel didn't open, or if the operation is an empty text.
  if (!OpenPanel(screen.panel) || !*screen.operation) return;
  PooledList values;
  for (Value value : screen.values) values->Add(Told(value, end));
  CallPanel(screen.panel, screen.operation, values);
}
}  // namespace

// The order of the checks decides which result appears: first the panels for both outcomes, then
// the two special kinds, then defeat, and last the victory panels.
void SceneDataManager::OnCloneEnd(const EventOver& end) {
  const int event = end.event;
  // Ignores the end of any event other than the one whose rule is stored. The code below can
  // therefore rely on the rule.
  if (!cloneRuleCfg_ || cloneRuleCfg_->ID != event) return;
  // A wedding feast has no result, so the player leaves at once.
  if (event == Named::WeddingFeast) return Send(LeaveInstance{});

  const EventDefine kind = EventDefine(cloneRuleCfg_->Int("EventDefine"));
  // These kinds must be found before the check for defeat, or a lost event would open the general
  // defeat panel.
  if (auto screen = ends.find(kind); screen != ends.end()) return Show(screen->second, end);
  if (kind == MakinoBattle) return EndTeamBattle(end.isWon);
  if (kind == WorldChallenge) {
    OpenPanel(SeeWorldBossRank{.until = end.finishTime});
    return;
  }
  if (!end.isWon) {
    OpenPanel(TellDefeat{.kind = kind, .until = end.finishTime, .event = event});
    return;
  }
  if (auto victory = victories.find(kind); victory != victories.end()) Show(victory->second, end);
  // The skill is stored only after a victory, for OnAddSkillAnim to show later.
  if (kind == SkillChallenge) OnAddSkillEvent(event);
}

// Brings the rewards and the place. The finish time reaches the same panel separately, through
// OnCloneEnd and its entry for RankArena.
void SceneDataManager::OnRankArenaEnd(const ArenaResult& result) {
  OpenWith("ArenaSettlementPanel", "PanelInit", {result.gained, result.hasWon, result.place, result.prizes});
}

// ---- after a team battle, the camera moves to the loser's heart

// Returns the camera's place in front of the heart. The event's rule may contain the heart's place.
static Vec3 ViewOfHeart(const RuleCfg& battle, int camp, const Node& camera) {
  // The camera stands this far back from the heart along its own line of sight. With a heart at
  // (0, 0, 0) and a view along (0, 0, 1), it goes to (0, 0, -14).
  constexpr float distance = 14;
  for (auto& create : battle.RecursiveFindChildByExecute("exe_create_npc"))
    if (create->Int(prop::Camp) == camp) return RuleUtils::PlaceOf(*create) - camera.Forward() * distance;
  // Used if the rule creates no NPC for this camp. These are places for the camera itself, so no
  // distance is subtracted, and the camera keeps its height.
  const float height = camera.Position().y;
  const Vec3 redHeart(27.5f, height, 26.8f), blueHeart(-30.3f, height, 84.3f);
  return camp == BlueSide ? blueHeart : redHeart;
}

void SceneDataManager::EndTeamBattle(int success) {
  Ref<Camera> camera = Camera::Main();
  // Without a camera there is nothing to move, so the result appears at once.
  if (!camera) {
    OpenPanel(TellBattleEnd{.hasWon = success});
    return;
  }
  // The controller has to be off, or it could move the camera back to the player during the ride.
  if (auto view = FreeCamThirdPersonController::OfMainPlayer()) {
    view->ResetZhenYaoCamera();
    view->SetEnabled(false);
  }
  const int camp = NetObjectManager::MainPlayer() ? NetObjectManager::MainPlayer()->Get(prop::Camp) : 0;
  // Both sides are true or both false exactly when blue has lost. A red player who wins gives true
  // == true, so blue; a red player who loses gives false == true, so red.
  const int loser = (success == 1) == (camp == RedSide) ? BlueSide : RedSide;
  StartRoutine(MoveCamera(success, ViewOfHeart(*cloneRuleCfg_, loser, *camera->node)));
}

Routine SceneDataManager::MoveCamera(int success, Vec3 goal) {
  Ref<Camera> camera = Camera::Main();
  const Vec3 start = camera->node->Position();
  // Kept, because it closes below and still has to play a sound.
  const Ref<Object> battle = GetPanel("MakinoBattlePanel");
  PanelManager::CloseAllPanel();
  // The time also serves as the share of the way, so the ride takes one second. Frames of 0.25
  // seconds give 0, 0.25, 0.5 and 0.75. The camera is checked again before each step, because it
  // may disappear while the routine waits.
  for (float time = 0; time < 1 && camera; time += FrameClock::FrameTime()) {
    camera->node->SetPosition(glm::mix(start, goal, time));
    co_await EndOfFrame();
  }
  PooledList none;
  if (battle) CallOperation(battle, "OnPlayAudio", none);
  // Leaves the view of the heart free for a moment before the result covers it.
  co_await Seconds(1);
  OpenPanel(TellBattleEnd{.hasWon = success});
}
