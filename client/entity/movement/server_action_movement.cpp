/*
 * Plays out movements that the server orders, one at a time. OnDeserialize reads the type and the
 * end point, then hands the rest of the message to the starter for that type, so each starter must
 * read its values in the order sent. Update carries the action on every frame by elapsed_, the
 * time since it began: along a straight line, after a flight path or through a DodgeFlight. On
 * arrival or timeout, Finish returns the controller to its default mode.
 */
#include "entity/movement/server_action_movement.h"

#include "effects/flights/trajectory_manager.h"
#include "entity/movement/wire_point.h"
#include "entity/base/base_entity.h"

REGISTER(EntityServerActionMovement);

static Vec3 OnMesh(Vec3 point) { return EntityMovementController::SnapTerrain(point, 2); }
static bool AreClose(Vec3 a, Vec3 b, float distance) { return glm::distance(a, b) < distance; }

// Until a message comes, the type is Invalid and Update only counts time. After 20 seconds of
// that, it puts the entity at destination_, which is the place where it entered the mode, and
// finishes.
void EntityServerActionMovement::OnEnter() {
  serverActionType_ = Type::Invalid;
  source_ = destination_ = owner_->Position();
  elapsed_ = 0;
  moveSpeed_ = owner_->MoveSpeed();
  playSkillAction_ = trajectoryFlying_ = false;
}

void EntityServerActionMovement::OnExit() {
  StopAction();
  StopFlight();
  dodge_.reset();
  // Dropped so that a callback nobody used can't be called by a later flight.
  OnPathBack = {};
  if (owner_->IsVisible()) owner_->RefreshShadowSettings();
  owner_->UnbindAvatar();
}

// The flag is cleared before the call, so Finish and OnExit can both come here and the animation
// is stopped once.
void EntityServerActionMovement::StopAction() {
  if (std::exchange(playSkillAction_, false)) owner_->StopSkillAction();
}
void EntityServerActionMovement::Finish() {
  controller_->ResetToDefaultMode();
  StopAction();
}

// Returns true on the map where bodies fall off a cliff.
bool EntityServerActionMovement::StaysOffMesh() const {
  constexpr int cliff = 518;
  return serverActionType_ == Type::DEAD_HITOUT && NetObjectManager::Scene()->ConfigID() == cliff;
}

// ---- starting an action of the server

void EntityServerActionMovement::OnDeserialize(QuickVarList& data) {
  const Type type = Type(data.ReadNextInt8());
  if (type == Type::HitOut && dodge_) return;  // players can't be thrown up during a leap
  elapsed_ = 0;
  if (type == Type::Pull && owner_->IsDead()) return;
  if (dodge_) dodge_->OverDes(false);  // restores what the leap has changed
  dodge_.reset();
  serverActionType_ = type;
  const MivoPoint point = data.ReadNextPoint();
  // The action starts where the entity stands now. A point without height takes the entity's: x 10
  // and z 4 with the entity at height 7 give (10, 7, 4).
  source_ = owner_->Position();
  destination_ = WirePoint(point, source_.y);
  // StaysOffMesh reads serverActionType_, so the type must be set before this.
  if (!StaysOffMesh()) destination_ = OnMesh(destination_);
  // Clears the model's offset from an interrupted flight.
  owner_->ResetAvatarLocalTransform();

  // Speeds are sent in tenths: 125 means 12.5.
  auto readSpeed = [&] { return float(data.ReadNextInt32()) / 10; };
  switch (type) {
    case Type::Hitback:
      moveSpeed_ = readSpeed();
      owner_->PlaySkillActionHit();
      playSkillAction_ = true;
      break;
    case Type::Pull: moveSpeed_ = readSpeed(); break;
    case Type::Rush:
      moveSpeed_ = readSpeed();
      StartRush(data);
      break;
    case Type::HitOut: StartHitOut(point, data); break;
    case Type::DEAD_HITOUT: StartThrow(data.ReadNextInt32()); break;
    case Type::Trajecotry: StartTrajectory(data); break;
    case Type::Fly: StartFly(data.ReadNextInt32()); break;
    case Type::Fly_Move: dodge_ = std::make_unique<DodgeFlight>(*owner_, *this, destination_, point); break;
    default: break;
  }
}

// Flies to destination_, which must be set before. The former flight is stopped first, so one runs
// at a time.
void EntityServerActionMovement::Fly(int flightPath, Vec3 from, Callback<void()> arrived) {
  StopFlight();
  trajectoryFlying_ = true;
  trajectoryObj_ = TrajectoryManager::Play(flightPath, from, destination_, std::move(arrived));
}
void EntityServerActionMovement::StopFlight() {
  if (trajectoryObj_) std::exchange(trajectoryObj_, nullptr)->Stop();
}

// Players are moved by the action's animation. Its name may be the last value of the message.
void EntityServerActionMovement::StartHitOut(const MivoPoint& point, QuickVarList& data) {
  // An animation still playing from the action before is kept and no new throw starts. Type and
  // clock have already changed, so Update ends it by the rules for HitOut.
  if (playSkillAction_) return;
  if (!owner_->IsPlayer()) {
    if (!trajectoryFlying_) StartThrow(data.ReadNextInt32());
    return;
  }
  StopFlight();
  playSkillAction_ = true;
  owner_->StartActionMove("", DISTANCE_TYPE::DISTANCE_CUS_FIX, 1, point, false, true);
  // Read by its index from the end, not by the reading position.
  const std::string action = data.GetString(data.Count() - 1);
  if (action.empty()) owner_->PlaySkillActionHitOut();
  else owner_->PlaySkillActionHitOutByActionName(action);
}
void EntityServerActionMovement::StartThrow(int flightPath) {
  owner_->PlaySkillActionHitOutLoop();
  playSkillAction_ = true;
  Fly(flightPath, source_);
}

void EntityServerActionMovement::PlayGivenAction(QuickVarList& data) {
  const int skill = data.ReadNextInt8(), action = data.ReadNextInt8();
  // Either value at -1 means that no action is given. The current animation and playSkillAction_
  // then stay as they are.
  if (skill == -1 || action == -1) return;
  owner_->StopSkillAction();
  owner_->PlaySkillAction(skill, action);
  playSkillAction_ = true;
}
void EntityServerActionMovement::StartRush(QuickVarList& data) {
  owner_->SetOrient(data.ReadNextFloat(), true);
  PlayGivenAction(data);
}

Vec3 EntityServerActionMovement::LeaveModelBehind() {
  const Vec3 before = owner_->Position();
  owner_->SetPosition(destination_);
  // ToLocal must run after the entity has moved and turned, because the offset is relative to its
  // new place. Moved from x 0 to x 10 without turn or scale, the model gets the offset -10.
  owner_->SetAvatarLocalTransform(owner_->node->ToLocal(before), Quat(1, 0, 0, 0));
  return before;
}
void EntityServerActionMovement::StartTrajectory(QuickVarList& data) {
  owner_->SetOrient(data.ReadNextFloat(), true);
  const int flightPath = data.ReadNextInt32();
  PlayGivenAction(data);
  Fly(flightPath, source_);
  LeaveModelBehind();
}
void EntityServerActionMovement::StartFly(int flightPath) {
  // Height is left out, so the entity stays upright however steep the flight is.
  owner_->SetOrient(Vec3(destination_.x - source_.x, 0, destination_.z - source_.z), true);
  LeaveModelBehind();
  owner_->PlaySkillActionFlyBegin();
  playSkillAction_ = true;
  owner_->ShadowMode(EntityShadowMode::None);
  // The callback is handed over and the member emptied, so it belongs to this flight alone.
  Fly(flightPath, source_, std::exchange(OnPathBack, {}));
}

// ---- every frame

void EntityServerActionMovement::Update() {
  constexpr float timeout = 20, timeoutOfDodge = 10, thrown = 1.8f;
  elapsed_ += FrameClock::FrameTime();
  if (elapsed_ > (dodge_ ? timeoutOfDodge : timeout)) {
    owner_->SetPosition(dodge_ ? dodge_->Destination() : destination_);
    if (dodge_) dodge_->OverDes();
    return Finish();
  }
  switch (serverActionType_) {
    case Type::Hitback:
    case Type::Pull: return Glide(true);
    case Type::Rush: return Glide(false);
    case Type::HitOut:
      if (!owner_->IsPlayer()) return UpdateHitOut();
      // A player's throw has no trajectory whose end could be watched, so time alone ends it.
      if (elapsed_ > thrown) {
        owner_->StopActionMove();
        Finish();
      }
      return;
    case Type::DEAD_HITOUT: return UpdateHitOut();
    case Type::Trajecotry: return UpdateTrajectory();
    case Type::Fly: return UpdateFly();
    case Type::Fly_Move:
      if (dodge_ && !dodge_->Update(elapsed_)) Finish();
      return;
    default: return;
  }
}

// Moves from source_ to destination_ by the share of time gone. Over 10 units at speed 5 it takes
// 2 seconds. After 1 second an even glide has covered 5 units, an accelerating one 0.5 * 0.5 * 10
// = 2.5. Without a positive speed, it takes 20 seconds.
void EntityServerActionMovement::Glide(bool accelerates) {
  const Vec3 way = destination_ - source_;
  if (way == Vec3(0)) return Finish();  // already there
  const float duration = moveSpeed_ > 0 ? std::min(glm::length(way) / moveSpeed_, 20.0f) : 20,
              share = std::min(1.0f, elapsed_ / duration);
  owner_->SetPosition(OnMesh(source_ + way * (accelerates ? share * share : share)));
  owner_->StayInSaddle();
  if (elapsed_ >= duration) Finish();
}

// The entity moves along the ground. Its model flies above it, and tilts back on the way up.
void EntityServerActionMovement::UpdateHitOut() {
  constexpr float lies = 1;
  // Second phase, after landing: the entity lies for a second, then the action ends.
  if (!trajectoryFlying_) {
    if (elapsed_ > lies) Finish();
    return;
  }
  if (trajectoryObj_) {
    const Vec3 air = trajectoryObj_->Position();
    Vec3 ground(air.x, owner_->Position().y, air.z);
    if (!StaysOffMesh()) ground = OnMesh(ground);
    owner_->SetPosition(ground);
    // Faces back to where it came from.
    owner_->SetOrient(-trajectoryObj_->FromToVecNoY(), true);
    // The tilt grows to the middle of the flight and shrinks again: 0 at the start, 1 at a
    // quarter, 2 at half, 0 at the end. At 2 the model points about 63 degrees upwards.
    const float time = trajectoryObj_->NormalizedTime(), tilt = 4 * (time <= 0.5f ? time : 1 - time);
    owner_->SetAvatarLocalTransform(owner_->node->ToLocal(air), LookRotation({0, tilt, 1}));
    if (!AreClose(air, destination_, 0.01f)) return;
  } else if (elapsed_ <= lies) {
    return;
  }
  trajectoryFlying_ = false;
  // Restarts the clock, so that the second on the ground counts from the landing.
  elapsed_ = 0;
  owner_->ResetAvatarLocalTransform();
  if (serverActionType_ == Type::DEAD_HITOUT || owner_->IsDead()) owner_->PlayDeadAnimation();
  else owner_->PlaySkillActionHitOutFinish();
}

void EntityServerActionMovement::UpdateTrajectory() {
  if (!trajectoryObj_) return Finish();
  const Vec3 air = trajectoryObj_->Position();
  // Moves the entity along below the model. The model's offset must be set after this, as it is
  // relative to the entity.
  owner_->SetPosition(OnMesh({air.x, owner_->Position().y, air.z}));
  owner_->SetAvatarLocalTransform(owner_->node->ToLocal(air), Quat(1, 0, 0, 0));
  if (AreClose(air, destination_, 0.01f)) Finish();
}

void EntityServerActionMovement::UpdateFly() {
  if (!trajectoryObj_) return Finish();
  const Vec3 air = trajectoryObj_->Position();
  owner_->SetAvatarLocalTransform(owner_->node->ToLocal(air), Quat(1, 0, 0, 0));
  // The entity already stands at the end, so only the model moves. The landing animation starts in
  // the last second. Clearing the flag starts it once and keeps Finish from cutting it short.
  if (playSkillAction_ && trajectoryObj_->TimeRemain() < 1) {
    playSkillAction_ = false;
    owner_->PlaySkillActionFlyEnd();
  } else if (AreClose(air, destination_, 0.1f)) Finish();
}
