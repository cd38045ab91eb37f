/*
 * Plays a monster's entrance, started by a rule of the scene when the main UI is ready or by a
 * direct call of Play. Show loads the stage, opens it with its overlay, waits for the monster and
 * then runs the camera flight, while Act animates the monster in a second routine. The flight
 * decides how long the entrance lasts, not the monster's action. Stop and leaving the scene set a
 * flag that Show checks after its waits, and End cleans up however Show finishes.
 */
#include "behaviour/shows/monster_born_plot_manager.h"

#include "behaviour/shows/plot_cg_panel.h"
#include "core/helpers/convert.h"
#include "core/helpers/layer.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/role_here.h"
#include "platform/device/preferences.h"
#include "play/state/scene_data_manager.h"
#include "tables/rules.h"

REGISTER(MonsterBornPlotManager);

void MonsterBornPlotManager::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::MainUIReady, {this, &MonsterBornPlotManager::OnMainUIReady});
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &MonsterBornPlotManager::OnExitScene});
}

// ---- entrances in the rules of the scene

static constexpr const char* Execute = "exe_play_monster_born";

// Returns the first entrance that clients start by themselves.
static Ref<RuleCfg> FindEntrance() {
  auto rules = ConfigManager::Get<RuleConfigCfgLoader>();
  Ref<NetObject> scene = NetObjectManager::Scene();
  RuleList events;
  // A scene with an event of its own uses just the rule of that event. If that rule doesn't exist,
  // the list stays empty and the rules of the scene aren't searched.
  if (const int event = scene->Get(prop::EventID); event >= 1) {
    if (Ref<RuleCfg> rule = rules->GetRuleCfgByID(event)) events = {rule};
  } else {
    events = rules->GetRuleEventByScene(scene->ConfigID());
  }
  for (auto& event : events)
    for (auto& node : event->RecursiveFindChildByExecute(Execute))
      if (GameConvert::BoolConvert(node->GetProp("client_use"))) return node;
  return nullptr;
}

void MonsterBornPlotManager::OnMainUIReady(GameEventTypes, QuickVarList&) {
  Ref<RuleCfg> node = FindEntrance();
  if (!node) return;
  if (GameConvert::BoolConvert(node->GetProp("first_time"))) {
    if (!MainPlayer()) return;
    const std::string seen = OfRole(node->GetRule()->ID);
    if (Preferences::GetInt(seen) > 0) return;
    // Stored before Play, so an entrance that is skipped or fails to load also counts as seen.
    Preferences::SetInt(seen, 1);
  }
  auto number = [&](const char* name) { return float(ParseDouble(node->GetProp(name))); };
  auto flag = [&](const char* name) { return GameConvert::BoolConvert(node->GetProp(name)); };
  Play(node->Int("npc_id"), node->GetProp("npc_action"), number("x"), number("y"), number("z"), number("o"),
      flag("start_black"), flag("end_black"));
}

// ---- playing an entrance

void MonsterBornPlotManager::Play(
    int npc, const std::string& action, float x, float y, float z, float o, bool startBlack, bool endBlack) {
  Ref<MonsterBornPlotManager> self = Instance();
  if (self->isPlaying_) return;
  self->isPlaying_ = true;
  self->stop_ = false;
  self->StartRoutine(self->Show({npc, action, {x, y, z}, o, startBlack, endBlack}));
}

Routine MonsterBornPlotManager::Show(Entrance entrance) {
  struct AtEnd {  // also runs if the routine is stopped
    Ref<MonsterBornPlotManager> manager;
    ~AtEnd() {
      if (manager) manager->End();
    }
  } atEnd{this};

  // A direction of 0 looks along (1, 0, 0), and pi/2 along (0, 0, 1).
  const Vec3 ahead(std::cos(entrance.orient), 0, std::sin(entrance.orient));
  stage_ = std::make_unique<ShowStage>(movieName, entrance.at, LookRotation(ahead));
  while (!stop_ && stage_->Loads()) co_await NextFrame();
  if (stop_) co_return;
  Ref<Node> root = stage_->node, camera = root ? root->FindChild("Camera") : nullptr,
            born = root ? root->FindChild("bornPosition") : nullptr;
  Ref<Animator> flight = camera ? camera->Get<Animator>() : nullptr;
  if (!flight || !born) co_return;
  // The flight is held back while the monster loads; otherwise it could run before there is
  // anything to see.
  flight->SetEnabled(false);

  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopSmart();
  stage_->Open();
  Ref<PlotCgPanel> panel = PanelManager::OpenPanel<PlotCgPanel>(
      "PlotCgPanel", UILAYER::HIGH, {entrance.npc, entrance.startBlack, entrance.endBlack});
  Ref<NetObject> object = NetObjectManager::CreateClientObject(entrance.npc);
  // Set before the entity is created, so that the entity starts from an object that already has
  // the action.
  object->Set(prop::SpecialShowAnim, entrance.action);
  Ref<BaseEntity> actor = stage_->actor = EntityManager::CreateClientEntityFromNetObject(object);
  do co_await EndOfFrame();
  while (!stop_ && stage_->WaitsForActor());
  // The wait can also end without a loaded monster. The entrance then ends here, and End closes
  // what was opened.
  if (stop_ || !actor || !actor->Ready() || !born) co_return;

  // The parent comes first, so that the position and direction set next are the final ones.
  actor->node->SetParent(born);
  actor->node->SetPosition(entrance.at);
  actor->SetOrient(entrance.orient, true);
  actor->SetLayer(Layer::Default);
  stage_->Roll();
  flight->SetEnabled(true);
  flight->Play("Begin", 0, 0);
  if (panel) panel->ShowPanelAnim();
  // An earlier Act must not run beside the new one, as both would drive animations.
  StopRoutine("Act");
  StartRoutine(Act(), "Act");
  // The flight starts at 0 and is over when its time reaches 1. It also counts as over if its
  // animator is disabled or gone.
  do co_await EndOfFrame();
  while (!stop_ && flight && flight->IsEnabled() && flight->Current().time < 1);
}

// Lets the monster wait a moment, play its action, and stand.
Routine MonsterBornPlotManager::Act() {
  Ref<BaseEntity> actor = stage_->actor;
  co_await RealSeconds(1.5);
  // The monster can disappear during a wait, so it is checked again after this one and in the loop
  // below.
  if (!actor || !actor->GetAnimator()) co_return;
  Ref<Animator> animator = actor->GetAnimator();
  animator->CrossFade("Skill_6.Action_0", 0.1f, 1);
  for (float elapsed = 0; animator; elapsed += FrameClock::FrameTime()) {
    // The first pass never ends the action, which gives the cross-fade a frame before the length
    // is read. With a length of 1 s and frames of 0.25 s, the fifth pass starts the return to
    // "Idle".
    if (elapsed > 0 && elapsed >= animator->Current(animator->LayerCount() > 1 ? 1 : 0).length) {
      co_await NextFrame();
      if (animator) animator->CrossFade("Idle", 0.3f, 1);
      co_return;
    }
    co_await EndOfFrame();
  }
}

void MonsterBornPlotManager::End() {
  const bool hasBegun = stage_ && stage_->IsOpen(), isHere = stage_ && stage_->node;
  // Act uses the monster, so it stops before the stage is struck.
  StopRoutine("Act");
  if (stage_) Guarded([&] { stage_->Strike(); });
  isPlaying_ = stop_ = false;
  if (hasBegun) Guarded([] { ClosePanel("PlotCgPanel"); });
  stage_ = nullptr;  // restores the panels
  if (!hasBegun || !isHere) return;
  // Reached only if the stage was opened, which comes right after StopSmart in Show, and if its
  // node still exists.
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->RunningSmart(SceneDataManager::AutoBattle);
}
