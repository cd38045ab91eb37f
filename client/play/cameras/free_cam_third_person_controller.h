#pragma once
#include "core/game_event_manager.h"
#include "platform/draw/camera.h"

class BaseEntity;
class PlayerEntity;

// Where an orbiting camera is, and where it wants to be: its distance from the point that it looks at, its
// pitch above the horizon, and its yaw from +x towards +z. Degrees and metres.
struct Orbit {
  float lookAtHeight = 1.5f;  // of that point, above the one followed
  float minDistance = 2.7f, maxDistance = 15;  // as far as the player may zoom
  float targetDistance = 12, realDistance = 12;
  float targetXRotation = 30, realXRotation = 30;
  float targetYRotation = 0, realYRotation = 0;
  float zoomFastDistance = 0;  // the distance before it came close for a look from below
};

// The player's view of the world: the main camera circles the main player, stays in front of walls, and
// turns, zooms and walks him by the axes of InputManager. It stands on his node.
class FreeCamThirdPersonController : public Component, public Orbit {
 public:
  static constexpr float DefaultLookAtHeitht = 1.5f, defaultXRotation = 30, defaultYRotation = 35;

  bool crateRoleTrigger = false;  // turns behind the player until it is there
  bool IsHeightChange = false;  // lookAtHeight is new
  bool StartHit = false;  // a flight wants to know of obstacles ahead (FlyHitEvent)

  static Ref<FreeCamThirdPersonController> OfMainPlayer();  // none until he has entered a scene
  void SetControlTarget(Ref<PlayerEntity> player, Ref<Camera> camera);
  void SetTargetDistance(float distance);  // kept for the next run
  static float PreferredDistance(float fallback);

  // Behind the player: at once, or slowly as on a walk that leads itself.
  void ResetCamera(float distance, bool immediate, bool isPathFind);
  void UseValueResetCamera(float distance, float yaw, bool reset);
  void ResetZhenYaoCamera() { UseValueResetCamera(targetDistance, defaultYRotation, true); }

  static float NormalizeAngle(float degrees);  // from 0 to below 360
  static bool FloatEqual(float a, float b);

 private:
  struct View {
    Vec3 position;
    Quat rotation;
    bool isClose;  // it looks out of the player's eyes
  };
  View CalcCamera(float pitch, float yaw, float distance) const;
  View BeforeWalls(View view, float& distance) const;
  Vec3 LookAtPoint() const;
  float BehindPlayer() const;
  void Take(const View& view, float pitch, float yaw, float distance);

  void OnUpdate() override;
  void OnLateUpdate() override;
  void OnDisable() override { IsHeightChange = true; }  // others take the view; then it looks anew
  void MovePlayer();
  void Turn(float distance, Vec2 drag);
  void EntityState(bool shown);  // the player is out of sight while the camera stands in him
  void OnFlyHitEvent();
  void FlyHitInvoke(float value);

  Ref<PlayerEntity> entity_;
  Ref<Camera> camera_;
  Vec3 lastEntityPosition_{0};
  bool isInPathFind_ = false, lastFrameMove_ = false, hasHit_ = false, lastState_ = true;
};
