/*
 * Turns requests to go, turn or stop into calls on a movement controller, and follows a path by
 * giving it one corner after another. The controller appears when a mode is first enabled; before
 * that, walking requests move nothing and positions go straight to the node. MoveTo and StopMove
 * end an automatic walk first, whereas MoveToInternal and StopMoveInternal leave it running, so
 * the path follower uses those.
 */
#include "entity/base/entity_movement.h"

#include <cmath>

#include "entity/base/base_entity.h"
#include "entity/surroundings.h"

// The cast is unchecked, so an EntityMovement may only exist as the base part of a BaseEntity.
BaseEntity* EntityMovement::Self() { return static_cast<BaseEntity*>(this); }
EntityMovementController& EntityMovement::Controller() {
  if (!movementController_) movementController_ = New<EntityMovementController>(Self());
  return *movementController_;
}

// ---- position and orientation

void EntityMovement::SetPosition(Vec3 position) {
  if (movementController_) movementController_->Teleport(position);
  else node->SetPosition(position);
}
void EntityMovement::SetOrient(Vec3 direction, bool immediate) {
  if (direction == Vec3(0)) return;
  // Stored even for an immediate turn; otherwise UpdateMovement would turn the entity back to its
  // former target.
  targetRotation_ = LookRotation(direction);
  if (immediate) node->SetRotation(targetRotation_);
}
void EntityMovement::SetOrient(float radians, bool immediate) {
  SetOrient(Vec3(std::cos(radians), 0, std::sin(radians)), immediate);
}

void EntityMovement::RefreshMoveSpeed() {
  auto value = [&](std::string_view name) { return netObject->GetPropFloat(name); };
  // The multiplier is a surplus over 1 and applies to the base speed alone. With MoveSpeed 4, Mul
  // 0.5, Add 1 and Mnt 2 this gives 2 + (1 + 4 * 1.5) = 9.
  moveSpeed_ = value("MoveSpeedMnt") + (value("MoveSpeedAdd") + value("MoveSpeed") * (value("MoveSpeedMul") + 1));
}

void EntityMovement::UpdateMovement() {
  if (movementController_) movementController_->Update();
  // At 0.02 s a frame, a fifth of the remaining turn is made. From 0.1 s on the share stays 1, so
  // a slow frame can't turn past the target.
  const float share = std::min(1.0f, FrameClock::FrameTime() * 10);
  if (node->Rotation() != targetRotation_) node->SetRotation(glm::slerp(node->Rotation(), targetRotation_, share));
}

// ---- walking

void EntityMovement::MoveTo(Vec3 point) {
  StopAutoMove();
  MoveToInternal(point);
}
void EntityMovement::StopMove() {
  StopAutoMove();
  StopMoveInternal();
}

bool EntityMovement::IsHeld() {
  if (IsMainPlayer() && NetObjectManager::Scene()->Get(prop::SceneControl) > 0) return true;
  return netObject->GetPropByte("CantMove") != 0 || netObject->Get(prop::PauseAction) > 0;
}
bool EntityMovement::CanInputMove() { return !IsHeld() && !IsDead() && !DodgeFly; }

// A refusal doesn't end an automatic walk: UpdatePathfindingMove asks again at its next call, so
// the entity goes on once it is free.
void EntityMovement::MoveToInternal(Vec3 point) {
  if (!CanInputMove()) {
    const MovementMode mode = CurMovementMode();
    // otherwise it would go on to its last destination
    if (IsHeld() && (mode == MovementMode::Run || mode == MovementMode::Mount)) StopMoveInternal();
  } else if (movementController_) {
    movementController_->MoveTo(point);
  }
}

// A path that leads only part of the way counts as none.
static bool FindWay(Vec3 from, Vec3 to, NavPath& path) {
  return Navigation::FindPath(from, to, path) && path.status == NavPath::Status::Complete;
}
// Skips a first point on which the entity already stands. It reads points[0], so the path must
// have been found.
static int FirstCorner(const NavPath& path, Vec3 from) { return glm::distance(path.points[0], from) < 0.1f ? 1 : 0; }

void EntityMovement::StartAutoMove(Vec3 destination, WalkCallback callback) {
  // The former walk ends, and its callback gets false, even if no new path is found below.
  StopAutoMove();
  if (!path_) path_ = std::make_unique<NavPath>();
  lastPos_ = Position();
  if (!FindWay(lastPos_, destination, *path_)) return;
  if (path_->count > 1) {
    const Vec3 way = path_->points[1] - lastPos_;
    // The height is dropped so that the entity doesn't tilt towards a higher or lower corner.
    SetOrient(Vec3(way.x, 0, way.z), true);
  }
  isAutoMoving_ = true;
  walkCallback_ = std::move(callback);
  pathIndex_ = FirstCorner(*path_, lastPos_);
}

void EntityMovement::StopAutoMove() {
  if (isAutoMoving_) EndAutoMove(false);
}

// Clears `walkCallback_` before calling it, because the callback may start the next walk.
void EntityMovement::EndAutoMove(bool arrived) {
  isAutoMoving_ = false;
  if (IsMainPlayer()) PlayerView::Get()->EndWalkToTap();
  WalkCallback callback = std::exchange(walkCallback_, {});
  // Has to precede the callback, or it would halt a walk that the callback has just started.
  StopMoveInternal();
  if (callback) callback(Self(), arrived);
}

void EntityMovement::UpdatePathfindingMove() {
  // an entity that the server moves continues its walk when that ends
  if (!isAutoMoving_ || CurMovementMode() == MovementMode::ServerAction) return;
  // The index passes the last corner at the end of one call, so arrival is reported by the next.
  if (pathIndex_ >= path_->count) return EndAutoMove(true);
  const Vec3 position = Position();
  // Up to 2 units between calls count as walking. After a longer jump without a new path, lastPos_
  // stays, so the next call compares with it again.
  if (glm::distance(position, lastPos_) <= 2) lastPos_ = position;
  // something else has moved it: look for a new path
  else if (NavPath anew; FindWay(position, path_->points[size_t(path_->count - 1)], anew)) {
    *path_ = anew;
    lastPos_ = position;
    pathIndex_ = FirstCorner(anew, position);
  }
  const Vec3 corner = path_->points[size_t(pathIndex_)];
  MoveToInternal(corner);
  // Height is left out, since the entity may stand above or below the corner. Being 0.1 off in
  // both x and z is about 0.14, which is near enough.
  if (std::hypot(corner.x - position.x, corner.z - position.z) < 0.2f) ++pathIndex_;
}

// ---- moves made by an action's animation

void EntityMovement::StartActionMove(const std::string& action, DISTANCE_TYPE type, float actionDistance,
    const MivoPoint& point, bool hasHeight, bool isHitOut) {
  const Vec3 position = Position(), destination(point.x.value_or(0), point.y.value_or(position.y), point.z.value_or(0));
  // The distance is measured flat: from (1, 5, 1) to (4, 9, 5) the way is (3, 0, 4), so its length
  // is 5.
  const Vec3 way(destination.x - position.x, 0, destination.z - position.z);
  actionMove_ = {true, action, type, actionDistance, glm::length(way), 0, destination, hasHeight, position.y};
  // the clip moves the entity, so it must also play while nobody sees it
  if (animator_) {
    animator_->travels = true;
    animator_->culling = AnimatorCulling::Always;
  }
  // An entity that is hit out travels backwards, facing away from its destination.
  SetOrient(isHitOut ? -way : way, true);
}
void EntityMovement::StopActionMove() {
  // Clears the flag and ends here if no action move is on, so repeated calls change nothing.
  if (!std::exchange(actionMove_.hasActionMove, false)) return;
  if (animator_) {
    animator_->travels = false;
    animator_->culling = Self()->IsPlayer() ? AnimatorCulling::Always : AnimatorCulling::WhileSeen;
  }
  if (actionMove_.disReal <= 0) SetPosition(Position());  // back onto the navigation mesh
}

void EntityMovement::SetupFootStep() {
  if (avatarModel_) avatarModel_->GetOrAdd<MoveFootStep>();
}

// Keeps the feet from sliding: slow entities walk, and each clip plays as fast as the entity moves.
void EntityMovement::UpdateStride() {
  if (!CanAskAnimator() || !movementController_ || !animator_->GetBool("run")) return;
  const float speed = movementController_->MoveSpeed();
  animator_->SetBool("slow", speed < 2.6f);
  const Animator::Playing playing = animator_->Current(ANIMATION_LAYER_BASE);
  // A clip that travels 3 units in 1.5 s has a natural speed of 2, so an entity with speed 3 plays
  // it at 1.5.
  const float natural = playing.clip ? glm::length(playing.clip->Travel(0, 1)) / playing.clip->length : 0;
  // Clips that hardly travel are left out, because dividing by their speed would give huge values;
  // "stride" then keeps its last value.
  if (natural > 0.1f) animator_->SetFloat("stride", std::clamp(speed / natural, 0.3f, 1.8f));
}
