// Automatic paths: the target and the way there. See arrival.cpp for what happens at the end.
#include <limits>

#include "behaviour/links/hyperlink_manager.h"
#include "combat/requests/behavior_buffer_manager.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "net/network_manager.h"
#include "scenes/ways/path_finding_manager.h"
#include "tables/event_rules.h"
#include "tables/scene_kind.h"
#include "tables/scenes.h"

// ---- the target

void HyperlinkManager::AutoHrefevent(
    int taskID, int SubmitScene, int SubmitNPC, HEventEnum type, bool fly, AutoHrefPathCallBack callback) {
  Instance()->taskID_ = taskID;
  AutoHrefevent(SubmitScene, SubmitNPC, type, fly, std::move(callback));
}
void HyperlinkManager::AutoHrefevent(
    int SubmitScene, int SubmitNPC, HEventEnum type, bool fly, AutoHrefPathCallBack callback) {
  Ref<HyperlinkManager> self = Instance();
  self->targetNpc_ = SubmitNPC;
  self->SearchTarget(SubmitScene);
  self->GoTo(SubmitScene, type, fly, std::move(callback));
}
void HyperlinkManager::AutoHrefevent(
    int taskID, Row<TaskTalkCfg> talkCfg, HEventEnum type, bool fly, AutoHrefPathCallBack callback) {
  Ref<HyperlinkManager> self = Instance();
  self->taskID_ = taskID;
  self->talkCfg_ = talkCfg;
  self->objPos_ = talkCfg->pos;
  if (self->objPos_ == Vec3(0)) LogError(Format("配置的坐标为zore: task {0}", {taskID}));
  self->GoTo(talkCfg->SubmitScene, type, fly, std::move(callback));
}
void HyperlinkManager::AutoHrefevent(QuickVarList& args) {
  const auto [scene, npc, kind, flies] = ArgumentsAs<int, int, HEventEnum, bool>(args);
  AutoHrefevent(scene, npc, kind, flies);
}

void HyperlinkManager::SearchTarget(int scene) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  objPos_ = Vec3(0);
  float least = std::numeric_limits<float>::max();
  for (const auto& found : GameItemUtil::FindNpcPos(scene, targetNpc_))
    if (const float distance = player ? glm::distance(found.position, player->Position()) : 0; distance < least) {
      least = distance;
      objPos_ = found.position;
    }
}

// A new target stops what still waits for a flight to the one before, or for a person there.
static void StopWaiting(HyperlinkManager& links) {
  for (const char* waits : {"flight", "FunEntityClick"}) links.StopRoutine(waits);
}

void HyperlinkManager::GoTo(int scene, HEventEnum type, bool fly, AutoHrefPathCallBack callback) {
  StopWaiting(*this);
  sceneID_ = scene;
  type_ = type;
  isTransport_ = fly;
  autoHrefPathCallBack_ = std::move(callback);
  if (scene <= 0) return LogError(Format("场景id为0 task_id{0}", {taskID_}));
  isSwitchScene_ = scene != NetObjectManager::Scene()->ConfigID();
  if (!isSwitchScene_) return MoveToNpc();
  // On a slow connection, the player could otherwise arrive at the earlier target.
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) player->StopAutoMove();
  NetworkManager::SendSwitchScene(scene);
}

void HyperlinkManager::ClearData() {
  Ref<HyperlinkManager> self = Instance();
  StopWaiting(*self);
  self->taskID_ = self->targetNpc_ = self->sceneID_ = 0;
  self->isSwitchScene_ = self->isTransport_ = false;
  self->talkCfg_ = nullptr;
  self->objPos_ = Vec3(0);
}

// ---- the way

// Returns the point three metres before the target, on the player's side.
Vec3 HyperlinkManager::StopPoint() {
  path_.clear();
  PathFindingManager::CalculatePath(EntityManager::MainPlayer()->Position(), objPos_, path_);
  const Vec3 from = path_.size() >= 2 ? path_[path_.size() - 2] : objPos_;
  const float angle = std::atan2(from.z - objPos_.z, from.x - objPos_.x);
  const Vec3 stop = objPos_ + 3.0f * Vec3(std::cos(angle), 0, std::sin(angle));
  return glm::trunc(stop * 100.0f) / 100.0f;
}

bool HyperlinkManager::Flies(float distance) const {
  auto isOneOf = [&](std::initializer_list<int> tasks) { return std::ranges::find(tasks, taskID_) != tasks.end(); };
  Row<SceneListCfg> scene = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(NetObjectManager::Scene()->ConfigID());
  if (!scene || scene->IsFly < 1) return false;
  return isOneOf({113, 202, 208}) || (distance >= 30 && taskID_ > 112 && !isOneOf({1051, 1061, 1071, 1081}));
}

void HyperlinkManager::MoveToNpc() {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player || objPos_ == Vec3(0) || IsFBScene()) return;
  BehaviorBufferManager::ClearCurrentBehavior();
  player->StopSmart();
  player->StopAutoMove();  // the player may have arrived already
  const Vec3 stop = StopPoint();
  const float distance = glm::distance(player->Position(), stop);
  if (distance < 1) return Arrive();
  if (Flies(distance)) {
    if (FrameClock::Now() < nextFlight_) return;
    StartRoutine(StartFly(stop), "flight");
  } else if (isTransport_) {
    StartRoutine(StartMoveFly(stop), "flight");
  } else {
    player->StartAutoMove(stop, {this, &HyperlinkManager::OnPathFindingCallBack});
  }
}
void HyperlinkManager::OnPathFindingCallBack(Ref<BaseEntity>, bool isComplete) {
  if (isComplete) Arrive();
}

Routine HyperlinkManager::StartFly(Vec3 pos) {
  co_await Seconds(1);
  nextFlight_ = FrameClock::Now() + 2;  // a second flight within this time is ignored
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer()) SendFlyInfo(pos.x, pos.y, pos.z, player->Orient());
}
void HyperlinkManager::SendFlyInfo(float x, float y, float z, float orient) {
  Send(LeapTo{.x = x, .y = y, .z = z, .orient = orient});
}
Routine HyperlinkManager::StartMoveFly(Vec3 pos) {
  co_await Seconds(0.3);
  isTransport_ = false;  // one pair of shoes for each tap
  if (Ref<PlayerEntity> player = EntityManager::MainPlayer())
    Send(TravelAtOnce{.x = pos.x, .y = pos.y, .z = pos.z, .orient = player->Orient()});
}

// Called after each flight or transport of the player. It only matters if an automatic path is active.
void HyperlinkManager::OnPathBack() {
  constexpr float near = 5;  // metres
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (objPos_ == Vec3(0) || !player || sceneID_ != NetObjectManager::Scene()->ConfigID()) return;
  if (glm::length((objPos_ - player->Position()) * Vec3(1, 0, 1)) <= near) return Arrive();
  // The player has chosen another target during the flight. A second transport would cost another pair of shoes.
  nextFlight_ = 0;
  isTransport_ = false;
  MoveToNpc();
}
void HyperlinkManager::OnTravelEnds(const TravelEnds& travel) {
  if (travel.isThere) OnPathBack();
}
