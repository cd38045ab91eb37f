/*
 * Runs the links of the table one at a time and decides whether a link starts now, waits or is
 * refused. BeginHyperlink checks the row, ends the running link and passes the ID to Run, which
 * finds the action by the row's type. When that action is done, it comes back through
 * ChangeHyperlink with the next ID. A link asked for where links don't work is kept in delayID_, a
 * text link to a place in delayedPlace_, and OnEnterScene takes up both once the main UI is ready
 * outside an instance.
 */
#include "behaviour/links/hyperlink_manager.h"

#include <set>

#include "behaviour/shows/cutscene_manager.h"
#include "core/texts/language.h"
#include "entity/movement/movement_controller.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/hearing.h"
#include "play/input/input_manager.h"
#include "play/input/joy_stick_ctr.h"
#include "play/state/scene_data_manager.h"
#include "records/payments.h"
#include "records/scenes.h"
#include "services/open_functions.h"
#include "services/tasks/task_flow.h"
#include "tables/scene_kind.h"

REGISTER(HyperlinkManager);

static bool IsInInstance() {
  Ref<NetObject> scene = NetObjectManager::Scene();
  return scene && IsFBScene(scene);
}
// Without a scene, IsInInstance is false, so links work then too.
static bool LinksWork() { return !IsInInstance() || SceneDataManager::IsCreateRole(); }

void HyperlinkManager::InitManager() {
  GameEventManager::RegisterEvent(GameEventTypes::MainUIReady, {this, &HyperlinkManager::OnEnterScene});
  GameEventManager::RegisterEvent(GameEventTypes::ExitScene, {this, &HyperlinkManager::OnExitScene});
  Listen<TravelEnds>({this, &HyperlinkManager::OnTravelEnds});
  Listen<FirstRechargeReset>({this, &HyperlinkManager::ShowFirstRecharge});
  // One object per class serves every run of its kind, so an action must not carry state over from
  // its last run. Two classes of the same kind would replace each other here.
  for (const ClassInfo* action : ClassesOf(typeid(IHEventBase))) {
    Ref<IHEventBase> made = action->Make().As<IHEventBase>();
    eventDict_[made->kind] = made;
  }
}


// Values below 1 mean no limit. With NeedLevel 30, a player of level 29 gets the message and one
// of level 30 passes. While there is no player, a level limit refuses the link.
static bool IsOpen(const HyperlinkEventCfg& link) {
  if (link.OpenCondition >= 1 && !ButtonControllerManager::CheckFunctionOpenByID(link.OpenCondition, true))
    return false;
  if (link.NeedLevel < 1 || (MainPlayer() && MainPlayer()->Get(prop::Level) >= link.NeedLevel)) return true;
  GameItemUtil::ShowSystemMessageByLanguage("Composite_3");
  return false;
}

void HyperlinkManager::BeginHyperlink(int id) {
  Ref<HyperlinkManager> self = Instance();
  if (!self || TaskFlow::IsFinishImmediately()) return;
  Row<HyperlinkEventCfg> link = FindLink(id);
  // This comes before EndHyperlink, so a refused link leaves the running one alone. An ID without
  // a row passes, ends the running link and starts nothing.
  if (link && !IsOpen(*link)) return;
  EndHyperlink();
  if (LinksWork()) return self->Run(id);
  // Only the latest request is kept; an ID of 0 clears the one that waits.
  self->delayID_ = id;
  if (!link) return;
  // A panel can open in an instance too, so this link runs at once and must not run again on
  // leaving.
  if (HEventEnum(link->Type) == HEventEnum::OPEN_PANEL) {
    self->delayID_ = 0;
    self->Run(id);
  }
  // From a paid event, the link leads there afterwards.
  if (HEventEnum(link->Type) == HEventEnum::CUT_SCENE && !WouldLoseEntry())
    Send(FollowLinkOut{.scene = ParseInt(Split(link->Args, ',')[0])});
}

void HyperlinkManager::ChangeHyperlink(int id) {
  EndHyperlink();
  if (LinksWork()) Instance()->Run(id);
}

void HyperlinkManager::EndHyperlink() {
  Ref<HyperlinkManager> self = Instance();
  if (!self) return;
  // Also drops a link that was requested but hasn't started. activeEvent_ is emptied before Shut,
  // so a call that leads back here finds nothing to shut twice.
  self->next_ = 0;
  if (Ref<IHEventBase> active = std::exchange(self->activeEvent_, nullptr)) active->Shut();
}

// Runs a link and the links after it. A link that ends at once requests the next one while it begins, so the loop
// starts that one. A link that leads back to itself without a wait is stopped, because it would never end.
void HyperlinkManager::Run(int id) {
  next_ = id;
  // If link 5 calls Done inside its Begin, Run(6) only stores 6 and returns; the loop below takes
  // it up when the Init of 5 has returned.
  if (isBeginning_) return;
  // Resets isBeginning_ on every way out, also the early returns. If it stayed true, no link would
  // ever start again.
  struct Beginning {
    bool& now;
    ~Beginning() { now = false; }
  } beginning{isBeginning_ = true};
  std::set<int> begun;
  while (const int link = std::exchange(next_, 0)) {
    Row<HyperlinkEventCfg> row = FindLink(link);
    auto action = row ? eventDict_.find(HEventEnum(row->Type)) : eventDict_.end();
    if (action == eventDict_.end()) return;
    if (!begun.insert(link).second) return LogError(Format("link {0} leads back to itself", {link}));
    activeEvent_ = action->second;
    // Called through a copy, because Begin may end the link and so empty activeEvent_ during the
    // call.
    Ref(activeEvent_)->Init(row);
  }
}

// Judges by the present state, not by whether the link has ever run. A path counts as done as soon
// as the player isn't moving automatically, wherever he stands. Kinds without a case always count
// as not done.
bool HyperlinkManager::CheckHyperlink(int id) {
  Row<HyperlinkEventCfg> link = FindLink(id);
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!link || !player) return false;
  const auto args = Split(link->Args, ',');
  switch (HEventEnum(link->Type)) {
    case HEventEnum::PURE_PATHFINDING:
    case HEventEnum::TARGET_PATHFINDING: return !player->IsAutoMoving();
    case HEventEnum::OPEN_PANEL: return bool(GetPanel(args[0]));
    case HEventEnum::CUT_SCENE: return NetObjectManager::Scene()->ConfigID() == ParseInt(args[0]);
    case HEventEnum::PLAY_MOVIE: return !CutsceneManager::IsPlaying();
    case HEventEnum::TRANSMIT: {
      if (args.size() < 4) return false;
      const Vec3 point(ParseDouble(args[1]), ParseDouble(args[2]), ParseDouble(args[3]));
      // The point is put on the terrain first, so a wrong height in the row doesn't spoil the
      // distance.
      return glm::distance(player->Position(), EntityMovementController::SnapTerrain(point, 1)) < 3;
    }
    default: return false;
  }
}


void HyperlinkManager::OnEnterScene(GameEventTypes, QuickVarList&) {
  const bool isTarget = isSwitchScene_ && NetObjectManager::Scene()->ConfigID() == sceneID_;
  // The player has gone elsewhere meanwhile. Later, the path continues on foot and takes no flying shoes.
  if (!isTarget) isTransport_ = false;
  // Leaves both delayed requests in place until a scene that isn't an instance.
  if (IsInInstance()) return;
  if (const int link = std::exchange(delayID_, 0); link > 0) BeginHyperlink(link);
  // The prefix turns the stored place back into a text link of kind 10, so it passes the same
  // checks as a fresh tap.
  if (const std::string place = std::exchange(*delayedPlace_, ""); !place.empty()) OnClickHref("10," + place);
  lastMovie_.clear();
  if (isTarget) MoveToNpc();
}

void HyperlinkManager::OnExitScene(GameEventTypes, QuickVarList&) {
  isTaskTalkMovie_ = false;
  // This includes the routine that PlayStoryMovie starts on this manager to wait for its
  // cut-scene.
  StopAllRoutines();
}

// ---- clicks and calls by name

void HyperlinkManager::NoClickState(bool state) { InputManager::CantClickNpc = Instance()->noSelct_ = state; }
void HyperlinkManager::resetPos() { JoyStickCtr::ResetPos(); }

void HyperlinkManager::ShowFirstRecharge() {
  if (MainPlayer() && MainPlayer()->Get(prop::Level) != 1) fisrtRecharge = true;
}
