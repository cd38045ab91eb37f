/*
 * Switches an entity between modes of movement and forwards orders, updates and network data to
 * the active one. Make creates a mode on first use and SetMode runs the exit and entry around a
 * change. Teleport decides how a new position is reached: directly, along the navigation mesh or
 * by a warp. Timed turns run beside the modes, so they need no support from them.
 */
#include "entity/movement/movement_controller.h"

#include <cmath>
#include <numbers>

#include "core/helpers/layer.h"
#include "entity/base/base_entity.h"
#include "platform/nav/navigation.h"
#include "platform/physics/physics.h"
#include "records/moving.h"

// Returns the class of a mode: EntityRunMovement for Run.
static std::string ClassOf(MovementMode mode) { return Format("Entity{0}Movement", {NameOf(mode)}); }

// The unused values 1 and 3 are within the range but have no name, so they are refused too. This
// check must come before modes_ is indexed.
bool EntityMovementController::HasMode(MovementMode mode) {
  return mode >= MovementMode::Run && mode < MovementMode::Max && !NameOf(mode).empty();
}

EntityMovementBase* EntityMovementController::Make(MovementMode mode) {
  if (!HasMode(mode)) return nullptr;
  Ref<EntityMovementBase>& place = modes_[size_t(mode)];
  // The class is found by its registered name, such as EntityMountMovement for Mount. If there is
  // none, the place stays empty and the next call tries again.
  if (!place && (place = MakeByName<EntityMovementBase>(ClassOf(mode)))) {
    place->owner_ = owner_;
    place->controller_ = this;
    place->Init();
  }
  return place.get();
}
void EntityMovementController::EnableMode(MovementMode mode) { Make(mode); }
void EntityMovementController::DisableMode(MovementMode mode) {
  if (HasMode(mode) && modes_[size_t(mode)]) modes_[size_t(mode)]->enabled = false;
}

bool EntityMovementController::SetMode(MovementMode mode) {
  // The flag refuses a change that OnExit or OnEnter asks for. It must be cleared on the way out,
  // or no later change would be possible.
  if (mode == current_ || inModeTransition_) return false;
  inModeTransition_ = true;
  if (EntityMovementBase* before = Current()) Guarded([&] { before->OnExit(); });
  EntityMovementBase* next = Make(mode);
  // Set before OnEnter, so that the new mode already counts as the current one there. Without a
  // next mode, Max also ends up as Invalid.
  current_ = next ? mode : MovementMode::Invalid;
  if (next) Guarded([&] { next->OnEnter(); });
  inModeTransition_ = false;
  return next != nullptr;
}

void EntityMovementController::ResetToDefaultMode() {
  // The last enabled mode wins: if both are enabled, Mount is entered first and Run replaces it.
  // Modes that were never created are skipped.
  for (MovementMode mode : {MovementMode::Mount, MovementMode::Run})
    if (const auto& its = modes_[size_t(mode)]; its && its->enabled) SetMode(mode);
}
void EntityMovementController::OnPathMode(Callback<void()> callback) {
  // A waiting callback is kept and the new one dropped.
  if (EntityMovementBase* mode = Current(); mode && !mode->OnPathBack) mode->OnPathBack = std::move(callback);
}

// ---- position

void EntityMovementController::EnableNavmeshAgent() { navMeshAgent_ = owner_->node->GetOrAdd<NavAgent>(); }

void EntityMovementController::Teleport(Vec3 position) {
  const Vec3 way = position - owner_->Position();
  if (!navMeshAgent_ || owner_->DodgeFly) return owner_->node->SetPosition(position);
  // Compares squares: a step of (2, 0, 2) gives 8 and walks along the mesh, while (3, 0, 0) gives
  // 9 and warps. A walk that fails also tries the warp.
  const bool walks = glm::dot(way, way) < 9 && navMeshAgent_->Move(way);
  // returns to the navigation mesh after a landing next to it
  if (!walks && !navMeshAgent_->Warp(position)) owner_->node->SetPosition(position);
  // Reads the position again, because the agent may have ended elsewhere than asked.
  owner_->node->SetPosition(OnGround(owner_->Position()));
}

Vec3 EntityMovementController::SnapTerrain(Vec3 point, float distance) {
  const auto found = Navigation::Nearest(point, distance);
  return found ? OnGround(*found) : point;
}
std::optional<Vec3> EntityMovementController::Ahead(Vec3 position, Vec3 direction) {
  // Usually enough; searching farther takes ten times as long.
  const auto found = Navigation::Nearest(position + direction, 1);
  return found ? found : Navigation::Nearest(position + direction, 5);
}
Vec3 EntityMovementController::OnGround(Vec3 point) {
  constexpr float step = 0.6f;
  // The ray starts 0.6 above the point and is 1.2 long, so a point at height 10 finds ground
  // between 9.4 and 10.6. Otherwise it stays unchanged.
  auto ground = Physics::Ray(point + Vec3(0, step, 0), {0, -1, 0}, 2 * step, LayerMask(Layer::Terrain));
  return ground ? Vec3(point.x, ground->point.y, point.z) : point;
}

// ---- the current mode

void EntityMovementController::MoveTo(Vec3 destination) {
  if (!Current()) return;
  // Ends an action's own movement first, which would otherwise go on pushing the entity during the
  // walk.
  owner_->StopActionMove();
  Current()->MoveTo(destination);
}
void EntityMovementController::StopMove() {
  if (EntityMovementBase* mode = Current()) mode->StopMove();
}
float EntityMovementBase::GetMoveSpeed() const { return owner_->MoveSpeed(); }
float EntityMovementController::MoveSpeed() const { return Current() ? Current()->GetMoveSpeed() : 0; }
void EntityMovementController::Update() {
  // Turns first, so a mode that sets the direction itself, as the mount's does, has the last word
  // in the frame.
  UpdateRotation();
  if (EntityMovementBase* mode = Current()) mode->Update();
}

bool EntityMovementController::OnSerialize(QuickVarList& data) {
  if (!Current()) return false;
  // The mode comes first because OnDeserializeMove reads it first. It stays in the data even if
  // the mode then returns false, so the caller must discard the data in that case.
  data.AddInt(int(current_));
  return Current()->OnSerialize(data);
}
void EntityMovementController::OnDeserializeMove(QuickVarList& data) {
  turn_.running = false;
  const MovementMode mode = MovementMode(data.ReadNextInt32());
  // An unusable number such as 3 changes no mode, whereas Invalid and Max go on to SetMode and end
  // the active one.
  if (!HasMode(mode) && mode != MovementMode::Invalid && mode != MovementMode::Max) return;
  SetMode(mode);
  if (Current()) Current()->OnDeserialize(data);
}
void EntityMovementController::OnDeserializeRelocate(const SomebodyIsPut& put) {
  if (EntityMovementBase* mode = Current()) mode->OnDeserializeRelocate(put);
}
void EntityMovementController::OnDeserializeRotate(const SomebodyTurns& turn) {
  if (EntityMovementBase* mode = Current()) mode->OnDeserializeRotate(turn);
}

// ---- turning over time, in the shorter direction

void EntityMovementController::Rotate(float from, float to, float speed) {
  // The remainder lies between minus and plus pi: from 3 to -3 the difference of -6 becomes about
  // 0.28, a short turn forward.
  const float angle = std::remainder(to - from, 2 * std::numbers::pi_v<float>);
  turn_ = {from, angle, FrameClock::Now(), speed > 0 ? std::abs(angle) / speed : 0, true};
  owner_->SetOrient(from, false);
}
void EntityMovementController::UpdateRotation() {
  if (!turn_.running) return;
  const double passed = FrameClock::Now() - turn_.begin;
  // A duration of 0, from a speed of 0 or an equal direction, gives 1 without dividing, so the
  // turn ends in this update.
  const float share = passed < turn_.duration ? float(passed / turn_.duration) : 1.0f;
  turn_.running = share < 1;
  owner_->SetOrient(turn_.from + turn_.angle * share, false);
}
