#include "play/cameras/free_cam_third_person_controller.h"

#include <cmath>

#include "core/helpers/layer.h"
#include "entity/companions/mount_entity.h"
#include "entity/players/player_entity.h"
#include "entity/registry/entity_manager.h"
#include "platform/device/preferences.h"
#include "platform/nav/navigation.h"
#include "platform/physics/physics.h"
#include "play/cameras/talk_stage.h"
#include "play/input/input_manager.h"

REGISTER(FreeCamThirdPersonController);

static constexpr const char* preference = "ViewDistance";
static constexpr float cameraRadius = 0.4f, nearClipPlane = 0.5f, FlyNearClipPlane = 2;
static constexpr float zeroMinDistance = 2, zeroDistance = 0.2f;  // as near as that, it looks out of the player's eyes
// it looks through a house whose wall is nearer than that, if it can stand behind it
static constexpr float throughWalls = 7.5f;
static constexpr float zoomSpeed = 4, zoomDampSpeed = 2;
static constexpr float zoomXFastAngle = 7, zoomFastSpeed = 4;  // from so far below it comes close
static constexpr float carried = 5;  // metres in a frame: nobody walks so fast, and the view need not glide
static constexpr float minXRotation = 5, maxXRotation = 80;
static constexpr float rotateSpeed = 2, rotateDampSpeed = 10, rotatePathSpeed = 1, rotateTalkSpeed = 2;

static unsigned Obstacles() {
  return Layer::Make({Layer::SmallBuild, Layer::MiddleBuild, Layer::LargeBuild, Layer::Default});
}

// Walls are as high as their house: whoever stands in it, or under its eaves, has its top near above him.
static bool IsInHouse(Vec3 place) {
  constexpr float eaves = 1.5f;
  return Physics::SweepSphere(place, eaves, {0, 1, 0}, 30, Obstacles()).has_value();
}

static bool IsSlopeBetween(Vec3 from, Vec3 to) {
  auto isGround = [](const Physics::Hit& hit) { return hit.node()->name != "floors"; };
  return std::ranges::any_of(
      Physics::RayAll(from, to - from, glm::distance(from, to), LayerMask(Layer::Terrain)), isGround);
}

static bool IsSeenFrom(Vec3 eye, Vec3 feet) {
  const Vec3 knees = feet + Vec3(0, 0.5f, 0), chest = feet + Vec3(0, 1.3f, 0), way = eye - chest;
  return !IsInHouse(eye) && !IsSlopeBetween(knees, eye - Vec3(0, cameraRadius, 0)) &&
      !Physics::SweepSphere(chest, 0.2f, glm::normalize(way), glm::length(way), Obstacles());
}

// ---- angles

float FreeCamThirdPersonController::NormalizeAngle(float degrees) {
  const float rest = std::fmod(degrees, 360.0f);
  return rest < 0 ? rest + 360 : rest;
}
bool FreeCamThirdPersonController::FloatEqual(float a, float b) { return std::abs(a - b) < 0.0001f; }

static float Turned(float from, float to, float share) {  // the shorter way round
  return from + std::remainder(to - from, 360.0f) * std::clamp(share, 0.0f, 1.0f);
}
static Vec3 Offset(float pitch, float yaw, float distance) {
  const float x = glm::radians(pitch), y = glm::radians(yaw);
  return distance * Vec3(std::cos(y) * std::cos(x), std::sin(x), std::cos(x) * std::sin(y));
}

// ---- whom it follows, and from where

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
  if (std::exchange(targetDistance, distance) != distance && loans_ == 0) Preferences::SetFloat(preference, distance);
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
  zoomFastDistance = 0;
  SetTargetDistance(distance);
}

void FreeCamThirdPersonController::UseValueResetCamera(float distance, float yaw, bool reset) {
  if (!entity_ || !camera_) return;
  targetXRotation = defaultXRotation;
  targetYRotation = yaw;
  zoomFastDistance = 0;
  SetTargetDistance(distance);
  const float free = RoomAt(defaultXRotation, yaw).reach;
  View view = CalcCamera(defaultXRotation, yaw, free);
  if (reset) view.rotation = FromEuler({defaultXRotation, yaw, 0});
  Take(view, defaultXRotation, yaw, free);
}

Vec3 FreeCamThirdPersonController::LookAtPoint() const {
  return entity_->CameraAimPosition() + aside_ + Vec3(0, lookAtHeight, 0);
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

// ---- every frame: what the player wants

void FreeCamThirdPersonController::OnUpdate() {
  if (!entity_ || !camera_) return;
  MovePlayer();
  const float zoomed = targetDistance - InputManager::GetAxis(InputManager::zoomAxisName) * zoomSpeed;
  const Vec2 drag{
      InputManager::GetAxis(InputManager::touchXAxisName), InputManager::GetAxis(InputManager::touchYAxisName)};
  Turn(std::clamp(zoomed, minDistance, maxDistance), drag);
}

// Whoever walks into somebody goes round him.
static Vec3 PastPeople(const PlayerEntity& player, Vec3 way) {
  const float room = player.GetMountEntity() ? 1.3f : 0.8f;
  for (auto& [id, entity] : EntityManager::Entities()) {
    const Vec3 apart = entity ? entity->Position() - player.CameraAimPosition() : Vec3(0);
    const float distance = glm::length(apart);
    if (distance >= room || distance < 0.01f || !entity->IsNeutrality() || !entity->IsVisible()) continue;
    const Vec3 there = glm::normalize(apart * Vec3(1, 0, 1)), left{-there.z, 0, there.x},
               from = player.CameraAimPosition();
    if (glm::dot(way, there) <= 0) continue;
    const float side = glm::dot(way, left);
    // straight at him: where there is room
    const bool goesLeft = std::abs(side) > 0.2f ? side > 0 : Navigation::IsFree(from, from + left);
    way = goesLeft ? left : -left;
  }
  return way;
}

void FreeCamThirdPersonController::MovePlayer() {
  const float right = InputManager::GetAxis(InputManager::horizontalAxisName),
              ahead = InputManager::GetAxis(InputManager::verticalAxisName);
  if (right == 0 && ahead == 0) {
    if (std::exchange(lastFrameMove_, false)) entity_->StopMove();
    return;
  }
  const Vec3 way = camera_->node->Forward() * Vec3(1, 0, 1) * ahead + camera_->node->Right() * right;
  const Vec3 from = entity_->CameraAimPosition();
  if (way != Vec3(0)) entity_->MoveTo(from + Navigation::Along(from, PastPeople(*entity_, glm::normalize(way))));
  lastFrameMove_ = true;
}

void FreeCamThirdPersonController::Turn(float distance, Vec2 drag) {
  if (drag == Vec2(0)) return SetTargetDistance(distance);
  isInPathFind_ = false;
  const float before = targetXRotation, time = FrameClock::FrameTime();
  const float pitch = std::clamp(before - drag.y * rotateSpeed / camera_->Aspect() * time, minXRotation, maxXRotation);
  if (pitch < zoomXFastAngle && before >= zoomXFastAngle) {
    // near for this look alone: the distance that the player has chosen comes back afterwards
    zoomFastDistance = targetDistance;
    targetDistance = distance = std::min(targetDistance, Nearest());
  } else if (pitch >= zoomXFastAngle && before < zoomXFastAngle && zoomFastDistance > 0) {
    distance = std::exchange(zoomFastDistance, 0.0f);
  }
  SetTargetDistance(distance);
  targetXRotation = NormalizeAngle(pitch);
  targetYRotation = NormalizeAngle(targetYRotation - drag.x * rotateSpeed * time);
}

// ---- and when everybody has moved: the camera follows

void FreeCamThirdPersonController::ThinOut() {
  if (realDistance <= zeroMinDistance) {
    sceneryBefore_.End();
    return peopleBefore_.End();
  }
  peopleBefore_.ThinOut(*camera_, *entity_);
  std::vector<Vec3> shown{entity_->CameraAimPosition()};
  if (entity_->GetMountEntity()) shown.push_back(shown[0] + Vec3(0, 1.4f, 0));  // he sits so high
  constexpr float nearby = 12;
  for (const Ref<BaseEntity>& other : {peopleBefore_.Partner(), entity_->Target()})
    if (other && glm::distance(other->Position(), shown[0]) < nearby) shown.push_back(other->Position());
  sceneryBefore_.ThinOut(*camera_, shown);
}

void FreeCamThirdPersonController::OnLateUpdate() {
  if (!entity_ || !camera_) return;
  ThinOut();
  if (!entity_->DodgeFly) hasHit_ = false;
  else if (StartHit && !hasHit_) OnFlyHitEvent();

  const Vec3 aim = entity_->CameraAimPosition();
  const float moved = glm::distance(std::exchange(lastEntityPosition_, aim), aim);
  const bool hasArrived = FloatEqual(realXRotation, targetXRotation) && FloatEqual(realYRotation, targetYRotation) &&
      FloatEqual(realDistance, targetDistance);
  if (!std::exchange(IsHeightChange, false) && hasArrived && moved == 0) return;

  if (crateRoleTrigger) targetYRotation = BehindPlayer();
  const float time = FrameClock::FrameTime(),
              turn = time *
      (!isInPathFind_      ? rotateDampSpeed
              : talks_ > 0 ? rotateTalkSpeed
                           : rotatePathSpeed);
  const float yaw = NormalizeAngle(Turned(realYRotation, targetYRotation, turn));
  const float pitch = AboveGround(Turned(realXRotation, targetXRotation, turn), yaw);
  if (targetYRotation - realYRotation < 0.1f) crateRoleTrigger = false;
  aside_ = moved > carried ? targetAside_ : glm::mix(aside_, targetAside_, std::min(1.0f, time * rotateTalkSpeed));
  if (glm::distance(aside_, targetAside_) > 0.001f) IsHeightChange = true;  // goes on
  const Room room = RoomAt(pitch, yaw);
  float distance;
  if (realDistance <= zeroMinDistance) {  // it leaps over what is too near
    distance = targetDistance <= zeroMinDistance ? zeroDistance : zeroMinDistance + 0.1f;
  } else if (moved > carried) {
    distance = room.reach;
  } else {
    const float share = std::min(1.0f, time * (pitch < zoomXFastAngle ? zoomFastSpeed : zoomDampSpeed));
    distance = glm::mix(realDistance, room.reach, share);  // past walls, too: a view that leaps makes one dizzy
  }

  const View view = CalcCamera(pitch, yaw, distance);
  camera_->nearClip = entity_->DodgeFly && !view.isClose ? FlyNearClipPlane : nearClipPlane;
  if (view.isClose) distance = zeroDistance;
  Take(view, pitch, yaw, distance);
  EntityState(!view.isClose);
}

void FreeCamThirdPersonController::OnDisable() {  // others take the view
  peopleBefore_.End();
  sceneryBefore_.End();
  IsHeightChange = true;  // it looks anew
}

// Wings and mount fit into the picture from there. Only the player himself brings the camera nearer.
float FreeCamThirdPersonController::Nearest() const { return entity_->GetMountEntity() ? 6.5f : 4.5f; }

// The camera stands in front of walls, and behind a near house where there is room, about as far away as it should be.
FreeCamThirdPersonController::Room FreeCamThirdPersonController::RoomAt(float pitch, float yaw) const {
  const Room free{targetDistance};
  if (entity_->DodgeFly || targetDistance <= zeroMinDistance) return free;
  const Vec3 from = LookAtPoint(), back = Offset(pitch, yaw, 1);
  auto hit = Physics::SweepSphere(from, cameraRadius, back, targetDistance, Obstacles());
  if (!hit) return free;
  const float wall = hit->distance + cameraRadius, least = std::min(targetDistance, Nearest());
  if (hit->distance >= throughWalls) return {hit->distance, wall};
  for (float more : {0, 1, -1, 2, -2, 3, -3, -4})
    if (const float behind = targetDistance + more; behind > std::max(wall, least) && !IsInHouse(from + back * behind))
      return {behind, wall};
  return {std::max(hit->distance, least), wall};
}

// The least pitch from that one on at which no slope covers the player. What was built is seen through.
float FreeCamThirdPersonController::AboveGround(float pitch, float yaw) const {
  if (entity_->DodgeFly) return pitch;
  const Vec3 knees = entity_->CameraAimPosition() + Vec3(0, 0.5f, 0), eye = LookAtPoint() - Vec3(0, cameraRadius, 0);
  auto isCovered = [&](float pitch) { return IsSlopeBetween(knees, eye + Offset(pitch, yaw, realDistance)); };
  if (!isCovered(pitch)) return pitch;
  float covered = pitch, free = maxXRotation;
  while (free - covered > 0.05f) {
    const float middle = (covered + free) / 2;
    (isCovered(middle) ? covered : free) = middle;
  }
  return free;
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

// ---- obstacles in a flight's way; asked again where its path ends

void FreeCamThirdPersonController::OnFlyHitEvent() {
  if (!entity_) return;
  const bool hit =
      Physics::SweepSphere(entity_->Position(), cameraRadius, entity_->Forward(), 5, Obstacles()).has_value();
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

// ---- talks

// Over the player's shoulder, so that neither hides the other, the other on the right. The nearer they are, the more
// from the side; on the left, or from higher up, only when a wall or a slope wants it.
void FreeCamThirdPersonController::LookAtBoth(const BaseEntity& other, const Box2& free) {
  constexpr float nearby = 8, beside = 1.6f;  // metres; so far beside one another they shall stand
  const Vec3 apart = (other.Position() - entity_->CameraAimPosition()) * Vec3(1, 0, 1);
  if (apart == Vec3(0) || glm::length(apart) > nearby) return;
  const float behind = glm::degrees(std::atan2(-apart.z, -apart.x));
  const float usual = std::clamp(glm::degrees(std::asin(std::min(1.0f, beside / glm::length(apart)))), 35.0f, 75.0f);
  std::vector<Vec3> points = RoomOf(*entity_);
  for (const Vec3 point : RoomOf(other)) points.push_back(point);

  int mostSeen = -1;
  for (const float pitch : {20, 35, 50})
    for (const float aside : {usual, -usual, usual - 20, 20 - usual, usual + 20, -usual - 20}) {
      const Vec3 back = Offset(pitch, behind + aside, 1);
      const Vec3 eye = EyeThatShows(*camera_, LookRotation(-back), points, free, Nearest() + 0.5f);
      const int seen = IsSeenFrom(eye, entity_->CameraAimPosition()) + IsSeenFrom(eye, other.Position());
      if (seen <= mostSeen) continue;
      mostSeen = seen;
      const Vec3 middle = glm::mix(entity_->CameraAimPosition(), other.Position(), 0.5f);
      targetDistance = glm::dot(eye - middle, back);
      targetXRotation = pitch;
      targetYRotation = NormalizeAngle(behind + aside);
      targetAside_ = eye - back * targetDistance - entity_->CameraAimPosition() - Vec3(0, lookAtHeight, 0);
    }
  isInPathFind_ = true;
}

TalkView::TalkView(const Ref<BaseEntity>& other, const Box2& free) {
  if (!controller_ || !controller_->entity_) return;
  before_ = *controller_;
  ++controller_->talks_;
  ++controller_->loans_;
  controller_->entity_->Speaks(true);
  if (other) {
    controller_->LookAtBoth(*other, free);
    controller_->peopleBefore_.Speak(other, free);
  }
  controller_->IsHeightChange = true;
}
TalkView::~TalkView() {
  if (!controller_ || !before_) return;
  --controller_->talks_;
  --controller_->loans_;
  if (controller_->entity_) controller_->entity_->Speaks(false);
  controller_->peopleBefore_.Speak(nullptr, {});
  controller_->targetDistance = before_->targetDistance;
  controller_->zoomFastDistance = before_->zoomFastDistance;
  controller_->targetXRotation = before_->targetXRotation;
  controller_->targetYRotation = before_->targetYRotation;
  controller_->targetAside_ = Vec3(0);
  controller_->isInPathFind_ = controller_->IsHeightChange = true;
}

// ---- lent to a screen

CameraLoan::CameraLoan(Ref<FreeCamThirdPersonController> controller) : controller_(std::move(controller)) {
  if (!controller_) return;
  before_ = *controller_;
  player_ = controller_->entity_;
  camera_ = controller_->camera_;
  ++controller_->loans_;
}
void CameraLoan::LookBeside(float metres) {
  if (!controller_ || !camera_) return;
  controller_->targetAside_ = camera_->node->Right() * metres;
  controller_->IsHeightChange = true;
}
CameraLoan::~CameraLoan() {
  if (!controller_) return;
  controller_->aside_ = controller_->targetAside_ = Vec3(0);
  static_cast<Orbit&>(*controller_) = before_;
  controller_->SetControlTarget(player_, camera_);
  controller_->IsHeightChange = true;  // it looks anew
  --controller_->loans_;
}
