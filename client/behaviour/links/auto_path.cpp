// Automatic paths: where to, and how. What happens at their end stands in arrival.cpp.
#include <limits>

#include "behaviour/links/flights.h"
#include "behaviour/links/hyperlink_manager.h"
#include "core/texts/language.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "play/input/latest_wish.h"
#include "play/maps/out_of_reach.h"
#include "play/state/travel.h"
#include "records/moving.h"
#include "scenes/ways/path_finding_manager.h"
#include "services/tasks/task_flow.h"
#include "tables/event_rules.h"
#include "tables/scene_kind.h"
#include "tables/scenes.h"

// ---- where to

void HyperlinkManager::AutoHrefevent(
    int SubmitScene, int SubmitNPC, HEventEnum type, bool fly, AutoHrefPathCallBack callback) {
  AutoHrefevent(0, SubmitScene, SubmitNPC, type, fly, std::move(callback));
}
void HyperlinkManager::AutoHrefevent(
    int taskID, int SubmitScene, int SubmitNPC, HEventEnum type, bool fly, AutoHrefPathCallBack callback) {
  Ref<HyperlinkManager> self = Instance();
  self->StopPath();
  self->m_taskID = taskID;
  self->m_submitNPC = SubmitNPC;
  self->SearchTarget(SubmitScene);
  self->GoTo(SubmitScene, type, fly, std::move(callback));
}
void HyperlinkManager::AutoHrefevent(
    int taskID, Row<TaskTalkCfg> talkCfg, HEventEnum type, bool fly, AutoHrefPathCallBack callback) {
  Ref<HyperlinkManager> self = Instance();
  self->StopPath();
  self->m_taskID = taskID;
  self->m_talkCfg = talkCfg;
  self->m_objPos = talkCfg->pos;
  if (self->m_objPos == Vec3(0)) LogError(Format("配置的坐标为zore: task {0}", {taskID}));
  self->GoTo(talkCfg->SubmitScene, type, fly, std::move(callback));
}
void HyperlinkManager::AutoHrefevent(QuickVarList& args) {
  const auto [scene, npc, kind, flies] = ArgumentsAs<int, int, HEventEnum, bool>(args);
  AutoHrefevent(scene, npc, kind, flies);
}

void HyperlinkManager::SearchTarget(int scene) {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  m_objPos = Vec3(0);
  float least = std::numeric_limits<float>::max();
  for (const auto& found : GameItemUtil::FindNpcPos(scene, m_submitNPC))
    if (const float distance = player ? glm::distance(found.position, player->Position()) : 0; distance < least) {
      least = distance;
      m_objPos = found.position;
    }
}

void HyperlinkManager::GoTo(int scene, HEventEnum type, bool fly, AutoHrefPathCallBack callback) {
  m_sceneID = scene;
  m_type = type;
  m_fly = fly;
  m_AutoHrefPathCallBack = std::move(callback);
  wish_ = Wish::Begin();
  m_isSwitchScene = false;
  if (scene <= 0) LogError(Format("场景id为0 task_id{0}", {m_taskID}));
  else if (scene == NetObjectManager::Scene()->ConfigID()) MoveToNpc();
  else {
    m_isSwitchScene = true;
    NetworkManager::SendSwitchScene(scene);
  }
}

void HyperlinkManager::ClearData() {
  Ref<HyperlinkManager> self = Instance();
  self->StopPath();
  self->m_taskID = self->m_submitNPC = self->m_sceneID = 0;
  self->m_isSwitchScene = self->m_fly = false;
  self->m_talkCfg = nullptr;
  self->m_objPos = Vec3(0);
}

// What has been begun for one path must not end in the next one.
void HyperlinkManager::StopPath() {
  StopRoutine("way");
  walk_->Stop();
  way_ = Way::None;
  StopWork();
}

// ---- how

// Three metres before the target, on the side from which the way comes.
Vec3 HyperlinkManager::StopPoint() {
  m_path.clear();
  PathFindingManager::CalculatePath(EntityManager::MainPlayer()->Position(), m_objPos, m_path);
  const Vec3 from = m_path.size() >= 2 ? m_path[m_path.size() - 2] : m_objPos;
  const float angle = std::atan2(from.z - m_objPos.z, from.x - m_objPos.x);
  const Vec3 stop = m_objPos + 3.0f * Vec3(std::cos(angle), 0, std::sin(angle));
  // he has only to be there
  const Vec3 safe =
      m_type == HEventEnum::OTHER ? OutOfReachOfBosses(EntityManager::MainPlayer()->Position(), stop) : stop;
  return glm::trunc(safe * 100.0f) / 100.0f;
}

bool HyperlinkManager::Flies(float distance) const {
  auto isOneOf = [&](std::initializer_list<int> tasks) { return std::ranges::find(tasks, m_taskID) != tasks.end(); };
  Row<SceneListCfg> scene = ConfigManager::Get<SceneListCfgLoader>()->GetConfig(NetObjectManager::Scene()->ConfigID());
  if (!scene || scene->IsFly < 1) return false;
  return isOneOf({113, 202, 208}) || (distance >= 30 && m_taskID > 112 && !isOneOf({1051, 1061, 1071, 1081}));
}

static bool IsCarried() {
  return EntityManager::MainPlayer() && EntityManager::MainPlayer()->CurMovementMode() == MovementMode::ServerAction;
}
// A new way that begins in the air would be lost with the landing.
static Routine AfterLanding(Wish wish, Callback<void()> goOn) {
  while (IsCarried()) co_await NextFrame();
  if (wish.StillMeant()) goOn();
}

void HyperlinkManager::MoveToNpc() {
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (!player || IsFBScene()) return;
  if (m_objPos == Vec3(0)) return GameItemUtil::ShowSystemMessageByLanguage("led_walk_nobody");
  if (player->CurMovementMode() == MovementMode::ServerAction)
    return StartRoutine(AfterLanding(wish_, {this, &HyperlinkManager::MoveToNpc}), "way");
  WalkThen::StopAny();
  LatestWish::Begin(LatestWish::Alone::Ends);
  const Vec3 stop = StopPoint();
  const float distance = glm::distance(player->Position(), stop);
  if (distance < 1) return Arrive();
  if (Flies(distance)) {
    way_ = Way::Flight;
    return StartRoutine(StartFly(stop), "way");
  }
  m_fly = m_fly && !Flights::IsThere(m_objPos);  // the last steps take no shoes
  way_ = m_fly ? Way::Transport : Way::Walk;
  if (m_fly) StartRoutine(StartMoveFly(stop), "way");
  else walk_->Start(stop, {this, &HyperlinkManager::Arrive});
}

// One flight in three seconds: whoever changes his mind sets out a little later, and to the new place.
Routine HyperlinkManager::StartFly(Vec3 pos) {
  constexpr double between = 3;
  co_await Seconds(std::max(1.0, nextFlight_ - FrameClock::Now()));
  while (IsCarried()) co_await NextFrame();  // the one before has come late, and may lead there, too
  const Wish wish = wish_;
  if (!wish.StillMeant()) co_return;
  nextFlight_ = FrameClock::Now() + between;
  Leaps::Begin(pos, wish);  // OnPathBack comes when he lands
}
// One that was asked for before the player changed his mind lands elsewhere: his own is still to come.
void HyperlinkManager::OnPathBack() {
  constexpr float near = 10;
  Ref<PlayerEntity> player = EntityManager::MainPlayer();
  if (way_ != Way::Flight || !player || !wish_.StillMeant()) return;
  const Vec3 away = player->Position() - m_objPos;  // tables may know no height
  if (std::hypot(away.x, away.z) >= near) return;
  StopRoutine("way");
  Arrive();
}
Routine HyperlinkManager::StartMoveFly(Vec3 pos) {
  const Wish wish = wish_;
  co_await Seconds(0.3);
  if (wish.StillMeant()) Flights::Begin(m_objPos, pos);
}

// Links ask for it, too: only the path's own question counts.
void HyperlinkManager::OnTravelEnds(const TravelEnds& travel) {
  if (way_ != Way::Transport || !travel.isThere || !wish_.StillMeant()) return;
  StopRoutine("way");  // he has tapped once more, and is there
  Arrive();
}
