/*
 * Eases an orbiting camera towards wanted values. OnUpdate moves the player by input and turns
 * drag and zoom into the target pitch, yaw and distance; OnLateUpdate moves the real values part
 * of the way there, shortens the distance before walls and places the camera. Resets write the
 * same targets, or the real values too for a jump. Both updates do nothing until SetControlTarget
 * has given a player and a camera.
 */
#include "play/cameras/free_cam_third_person_controller.h"

#include <cmath>

#include "core/helpers/layer.h"
#include "entity/companions/mount_entity.h"
#include "entity/players/player_entity.h"
#include "platform/device/preferences.h"
#include "platform/nav/navigation.h"
#include "platform/physics/physics.h"
#include "play/input/input_manager.h"

REGISTER(FreeCamThirdPersonController);

static constexpr const char* preference = "ViewDistance";
static constexpr float cameraRadius = 0.4f, nearClipPlane = 0.5f, FlyNearClipPlane = 2;
// Below zeroMinDistance, the camera shows the world through the player's eyes.
static constexpr float zeroMinDistance = 2, zeroDistance = 0.2f;
static constexpr float zoomSpeed = 4, zoomDampSpeed = 2;
static constexpr float zoomXFastAngle = 7, zoomFastSpeed = 4;  // below this pitch, the camera moves close to the player
static constexpr float minXRotation = 5, maxXRotation = 80;
// The last two are shares of the remaining angle per second: a frame of 0.02 s covers 0.2 of it,
// or 0.02 during automatic walks.
static constexpr float rotateSpeed = 2, rotateDampSpeed = 10, rotatePathSpeed = 1;

static unsigned Obstacles() {
  return Layer::Make({Layer::SmallBuild, Layer::MiddleBuild, Layer::LargeBuild, Layer::Default});
}

// ---- calculating with angles

float FreeCamThirdPersonController::NormalizeAngle(float degrees) {
  // fmod keeps the sign, so -30 stays -30 and becomes 330 below, while 370 gives 10.
  const float rest = std::fmod(degrees, 360.0f);
  return rest < 0 ? rest + 360 : rest;
}
bool FreeCamThirdPersonController::FloatEqual(float a, float b) { return std::abs(a - b) < 0.0001f; }

static float Turned(float from, float to, float share) {  // the shorter way round
  // remainder lies between -180 and 180: from 350 to 10 it is 20, not -340. Half of that gives
  // 360, so the caller normalizes the yaw. The limit on the share keeps a long frame from turning
  // too far.
  return from + std::remainder(to - from, 360.0f) * std::clamp(share, 0.0f, 1.0f);
}
static Vec3 Offset(float pitch, float yaw, float distance) {
  const float x = glm::radians(pitch), y = glm::radians(yaw);
  return distance * Vec3(std::cos(y) * std::cos(x), std::sin(x), std::cos(x) * std::sin(y));
}

// ---- choosing the player and the view

void FreeCamThirdPersonController::SetControlTarget(Ref<PlayerEntity> player, Ref<Camera> camera) {
  entity_ = std::move(player);
  camera_ = std::move(camera);
  if (camera_) camera_->nearClip = nearClipPlane;
  if (entity_) lastEntityPosition_ = entity_->Position();
}

float FreeCamThirdPersonController::PreferredDistance(float fallback) {
  return Preferences::GetFloat(preference, fallback);
}
void FreeCamThirdPersonController::SetTargetDistance(float distance) {
  // OnUpdate passes a distance each time, so only a change is written to the preferences.
  if (std::exchange(targetDistance, distance) != distance) Preferences::SetFloat(preference, distance);
}

float FreeCamThirdPersonController::BehindPlayer() const {
  return NormalizeAngle(glm::degrees(entity_->Orient()) + 180);
}

void FreeCamThirdPersonController::ResetCamera(float distance, bool immediate, bool isPathFind) {
  if (!entity_) return;
  if (immediate) return UseValueResetCamera(distance, BehindPlayer(), false);
  isInPathFind_ = isPathFind;
  targetXRotation = defaultXRotation;
  targetYRotation = BehindPlayer();
  SetTargetDistance(distance);
}

void FreeCamThirdPersonController::UseValueResetCamera(float distance, float yaw, bool reset) {
  if (!entity_ || !camera_) return;
  // The targets and the real values are set alike, so that OnLateUpdate has nothing left to ease.
  targetXRotation = defaultXRotation;
  targetYRotation = yaw;
  SetTargetDistance(distance);
  View view = CalcCamera(defaultXRotation, yaw, distance);
  if (reset) view.rotation = FromEuler({defaultXRotation, yaw, 0});
  Take(view, defaultXRotation, yaw, distance);
}

Vec3 FreeCamThirdPersonController::LookAtPoint() const {
  return entity_->CameraAimPosition() + Vec3(0, lookAtHeight, 0);
}

FreeCamThirdPersonController::View FreeCamThirdPersonController::CalcCamera(
    float pitch, float yaw, float distance) const {
  const bool isClose = distance <= zeroMinDistance;
  const Vec3 offset = Offset(pitch, yaw, isClose ? zeroDistance : distance);
  return {LookAtPoint() + offset, LookRotation(-offset), isClose};
}

void FreeCamThirdPersonController::Take(const View& view, float pitch, float yaw, float distance) {
  realXRotation = pitch;
  realYRotation = yaw;
  realDistance = distance;
  camera_->node->SetPosition(view.position);
  camera_->node->SetRotation(view.rotation);
}

// ---- OnUpdate: input from the player

void FreeCamThirdPersonController::OnUpdate() {
  if (!entity_ || !camera_) return;
  MovePlayer();
  // A positive axis zooms in: 0.5 takes 12 m to 10 m. The limits below also catch distances set by
  // a reset.
  const float zoomed = targetDistance - InputManager::GetAxis(InputManager::zoomAxisName) * zoomSpeed;
  const Vec2 drag{
      InputManager::GetAxis(InputManager::touchXAxisName), InputManager::GetAxis(InputManager::touchYAxisName)};
  Turn(std::clamp(zoomed, minDistance, maxDistance), drag);
}

void FreeCamThirdPersonController::MovePlayer() {
  const float right = InputManager::GetAxis(InputManager::horizontalAxisName),
              ahead = InputManager::GetAxis(InputManager::verticalAxisName);
  if (right == 0 && ahead == 0) {
    // Stops the player once, when the input ends; later updates without input leave him alone.
    if (std::exchange(lastFrameMove_, false)) entity_->StopMove();
    return;
  }
  // Without its height, the forward direction of a camera that looks down doesn't push the player
  // towards the ground.
  const Vec3 way = camera_->node->Forward() * Vec3(1, 0, 1) * ahead + camera_->node->Right() * right;
  const Vec3 from = entity_->CameraAimPosition();
  if (way != Vec3(0)) entity_->MoveTo(from + Navigation::Along(from, glm::normalize(way)));  // slides along walls
  lastFrameMove_ = true;
}

void FreeCamThirdPersonController::Turn(float distance, Vec2 drag) {
  // Zooming alone doesn't end the slow turning of an automatic walk; a drag does.
  if (drag == Vec2(0)) return SetTargetDistance(distance);
  isInPathFind_ = false;
  const float before = targetXRotation, time = FrameClock::FrameTime();
  const float pitch = std::clamp(before - drag.y * rotateSpeed / camera_->Aspect() * time, minXRotation, maxXRotation);
  // From 8 to 6 degrees at 12 m, this remembers 12 and wants 2.7 m. Back at 7 degrees or more, the
  // 12 m return, even if the player has zoomed in between.
  if (pitch < zoomXFastAngle && before >= zoomXFastAngle) {
    zoomFastDistance = targetDistance;
    // SetTargetDistance saves only changes, so targetDistance must already have the new value
    // here.
    distance = targetDistance = minDistance;  // not saved, because the player hasn't chosen it
  } else if (pitch >= zoomXFastAngle && before < zoomXFastAngle) {
    distance = std::exchange(zoomFastDistance, 0.0f);
  }
  SetTargetDistance(distance);
  targetXRotation = NormalizeAngle(pitch);
  targetYRotation = NormalizeAngle(targetYRotation - drag.x * rotateSpeed * time);
}

// ---- OnLateUpdate: the camera follows the player

void FreeCamThirdPersonController::OnLateUpdate() {
  if (!entity_ || !camera_) return;
  // After a hit, hasHit_ ends the checks from here, and the player's path calls OnFlyHitEvent
  // again.
  if (!entity_->DodgeFly) hasHit_ = false;
  else if (StartHit && !hasHit_) OnFlyHitEvent();

  const Vec3 aim = entity_->CameraAimPosition();
  const bool hasMoved = std::exchange(lastEntityPosition_, aim) != aim;
  const bool hasArrived = FloatEqual(realXRotation, targetXRotation) && FloatEqual(realYRotation, targetYRotation) &&
      FloatEqual(realDistance, targetDistance);
  // The flag is read first, so that it is cleared even if the camera moves anyway. Before a wall,
  // the real distance stays below the target, so updates go on and the camera moves out again once
  // the wall is gone.
  if (!std::exchange(IsHeightChange, false) && hasArrived && !hasMoved) return;

  if (crateRoleTrigger) targetYRotation = BehindPlayer();
  const float time = FrameClock::FrameTime(), turn = time * (isInPathFind_ ? rotatePathSpeed : rotateDampSpeed);
  const float pitch = Turned(realXRotation, targetXRotation, turn);
  const float yaw = NormalizeAngle(Turned(realYRotation, targetYRotation, turn));
  if (targetYRotation - realYRotation < 0.1f) crateRoleTrigger = false;
  float distance;
  if (realDistance <= zeroMinDistance) {  // skips distances that are too close
    // Jumps out to 2.1 m, just beyond the close range, so that the next update eases on from
    // there.
    distance = targetDistance <= zeroMinDistance ? zeroDistance : zeroMinDistance + 0.1f;
  } else {
    const float share = std::min(1.0f, time * (pitch < zoomXFastAngle ? zoomFastSpeed : zoomDampSpeed));
    distance = glm::mix(realDistance, targetDistance, share);
  }

  View view = CalcCamera(pitch, yaw, distance);
  // The farther plane is used only beyond 2 m, where the point looked at still lies behind it.
  camera_->nearClip = entity_->DodgeFly && !view.isClose ? FlyNearClipPlane : nearClipPlane;
  if (!view.isClose) EntityState(true);
  if (!view.isClose && !entity_->DodgeFly) view = BeforeWalls(view, distance);
  // A close view is stored as 0.2 m, which leads the next update into the branch for close
  // distances.
  Take(view, pitch, yaw, view.isClose ? zeroDistance : distance);
  if (view.isClose) EntityState(false);
}

// Moves the view in front of walls.
FreeCamThirdPersonController::View FreeCamThirdPersonController::BeforeWalls(View view, float& distance) const {
  const Vec3 from = LookAtPoint(), way = view.position - from;
  // A sphere instead of a ray keeps 0.4 m of room around the camera.
  const auto wall = Physics::SweepSphere(from, cameraRadius, glm::normalize(way), glm::length(way), Obstacles());
  if (!wall) return view;
  // This is the centre of the sphere where it touches the wall, relative to the point looked at.
  const Vec3 free = wall->point + wall->normal * cameraRadius - from;
  distance = glm::length(free);
  if (distance > zeroMinDistance) return {from + free, LookRotation(-free), false};
  const Vec3 close = glm::normalize(way) * zeroDistance;
  return {from + close, view.rotation, true};
}

static void ShowOrHideDeal(const Ref<BaseEntity>& entity, bool shown) {
  if (entity) {
    if (shown) {
      entity->ShowInternal();
    } else {
      entity->HideInternal();
    }
  }
}
void FreeCamThirdPersonController::EntityState(bool shown) {
  if (std::exchange(lastState_, shown) == shown) return;
  ShowOrHideDeal(entity_, shown);
  ShowOrHideDeal(entity_->GetMountEntity(), shown);
}

// ---- obstacles ahead of a flying player; checked again at the end of the path

void FreeCamThirdPersonController::OnFlyHitEvent() {
  if (!entity_) return;
  const bool hit =
      Physics::SweepSphere(entity_->Position(), cameraRadius, entity_->Forward(), 5, Obstacles()).has_value();
  // Each check with a hit raises 1 and registers itself for the end of the path. The first check
  // without one raises -1, once.
  if (hit && entity_->DodgeFly) {
    hasHit_ = true;
    FlyHitInvoke(1);
    entity_->SetPathMode({this, &FreeCamThirdPersonController::OnFlyHitEvent});
  } else if (std::exchange(hasHit_, false)) {
    FlyHitInvoke(-1);
  }
}
void FreeCamThirdPersonController::FlyHitInvoke(float value) {
  PooledList args{value};
  GameEventManager::RaiseEvent(GameEventTypes::FlyHitEvent, args);
}
