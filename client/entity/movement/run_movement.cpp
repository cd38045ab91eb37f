#include "entity/movement/run_movement.h"

#include <cmath>

#include "core/panels.h"
#include "entity/companions/mount_entity.h"
#include "entity/movement/wire_point.h"
#include "entity/players/player_entity.h"
#include "records/moving.h"
#include "scenes/air_wall_manager.h"
#include "tables/roles.h"

REGISTER(EntityRunMovement);
REGISTER(EntityRushMovement);

// ---- walking

void EntityRunMovement::OnEnter() {
  reachDest_ = true;
  ShowRunning(false);
}

void EntityRunMovement::ShowRunning(bool running) {
  owner_->SetAnimationBool("run", running);
  owner_->SetWingAnimState(running);
}

void EntityRunMovement::MoveTo(Vec3 destination) {
  ShowRunning(true);  // also for wings put on during the walk
  if (reachDest_ && owner_->IsMainPlayer()) {
    ClosePanel("FacadePanel");
    ClosePanel("FactionShowPanel");
  }
  reachDest_ = false;
  destination_ = destination;
}
void EntityRunMovement::StopMove() {
  if (std::exchange(reachDest_, true)) return;
  ShowRunning(false);
}

// Returns the camp that decides which air walls let the walker through. A mount has its rider's.
static int CampOf(BaseEntity& walker) {
  auto* mount = dynamic_cast<MountEntity*>(&walker);
  return (mount && mount->Owner ? *mount->Owner : walker).netObject->Get(prop::Camp);
}

void EntityRunMovement::Update() {
  if (reachDest_) return;
  const Vec3 position = owner_->Position();
  Vec3 way = destination_ - position;
  way.y = 0;
  const float left = glm::length(way), step = std::min(GetMoveSpeed() * FrameClock::FrameTime(), left);
  const Vec3 direction = left > 0 ? way / left : Vec3(0);
  owner_->SetOrient(direction, false);
  if (AirWallManager::CheckAirWallHit(owner_->node, CampOf(*owner_))) return MeetWall();

  // a wall right behind the destination doesn't matter
  const bool isNear = left <= 1 && (owner_->IsAutoMoving() || Navigation::IsFree(position, destination_));
  Vec3 next;
  if (isNear) {
    next = EntityMovementController::OnGround(position + direction * step);
  } else if (auto ahead = EntityMovementController::Ahead(position, direction)) {
    if (!CheckStepDistance(*ahead)) return;
    next = EntityMovementController::OnGround(position + glm::normalize(*ahead - position) * step);
  } else {  // off the navigation mesh it sinks
    next = position + direction * step - Vec3(0, 2 * FrameClock::FrameTime(), 0);
  }
  owner_->SetPosition(next);
  way = destination_ - owner_->Position();
  if (way.x * way.x + way.z * way.z >= 0.01f) return;
  owner_->SetPosition(EntityMovementController::OnGround({destination_.x, owner_->Position().y, destination_.z}));
  StopMove();
}

// Returns false if the way is blocked. Then the nearest ground ahead is where the entity already is. After six such
// steps in a row, the walk ends.
bool EntityRunMovement::CheckStepDistance(Vec3 ahead) {
  if (glm::distance(owner_->Position(), ahead) >= 0.5f) {
    blockedSteps_ = 0;
    return true;
  }
  if (++blockedSteps_ <= 5) return false;
  owner_->StopMove();
  return false;
}

// ---- reports of the main player's walk

static bool IsClose(float a, float b) { return std::abs(a - b) <= 0.01f; }
bool EntityRunMovement::Report::Says(const Report& other) const {
  const Vec3 way = other.position - position;
  return glm::dot(way, way) <= 0.01f && IsClose(orient, other.orient) && IsClose(heading, other.heading) &&
      reachDest == other.reachDest && mode == other.mode;
}

bool EntityRunMovement::OnSerialize(QuickVarList& data) {
  const Vec3 at = owner_->Position();
  const auto [mode] = ArgumentsAs<int>(data);
  const Report now{at, owner_->Orient(), std::atan2(destination_.z - at.z, destination_.x - at.x), reachDest_, mode};
  for (float value : {at.x, at.y, at.z, now.orient}) data.AddFloat(value);
  data.AddBool(reachDest_);
  if (!reachDest_) data.AddFloat(now.heading);
  if (last_.Says(now)) return false;
  last_ = now;
  return true;
}

// ---- the server's reports of other entities

// Lets the entity walk half a second past the reported point, so that it doesn't stop before another report comes.
void EntityRunMovement::OnDeserialize(QuickVarList& data) {
  Vec3 point = WirePoint(data.ReadNextPoint(), owner_->Position().y);
  if (glm::distance(owner_->Position(), point) > 3) owner_->SetPosition(point);
  if (!data.ReadNextBool()) {
    const float heading = data.ReadNextFloat();
    point += Vec3(std::cos(heading), 0, std::sin(heading)) * owner_->MoveSpeed() * 0.5f;
  }
  MoveTo(point);
}
void EntityRunMovement::OnDeserializeRelocate(const SomebodyIsPut& put) {
  StopMove();
  Relocate(*owner_, put);
}
void EntityRunMovement::OnDeserializeRotate(const SomebodyTurns& turn) {
  controller_->Rotate(turn.from, turn.to, turn.speed);
}

// ---- a dash

void EntityRushMovement::Init() {
  if (auto role = ConfigManager::Get<RoleKeyCfgLoader>()->GetConfig(owner_->netObject->Get(prop::RoleKey)))
    rushEffect_ = role->RushEffect;
}
void EntityRushMovement::OnEnter() {
  EntityRunMovement::OnEnter();
  canSetMoveDest_ = true;
}
void EntityRushMovement::MoveTo(Vec3 destination) {
  if (!std::exchange(canSetMoveDest_, false)) return;
  EntityRunMovement::MoveTo(destination);
  owner_->SetAnimationBool("rush", true);
  rushEffectObject_ = EffectManager::Play(rushEffect_, owner_, Ref<Node>(owner_->node));
}
void EntityRushMovement::StopMove() {
  EntityRunMovement::StopMove();
  owner_->SetAnimationBool("rush", false);
  LogWarning("StopMove");
  controller_->ResetToDefaultMode();
  EffectManager::Stop(rushEffectObject_);
}
void EntityRushMovement::MeetWall() { owner_->StopMove(); }
float EntityRushMovement::GetMoveSpeed() const { return owner_->netObject->Get(prop::RushSpeed, 10); }
