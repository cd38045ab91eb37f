#pragma once
#include "core/game_event_manager.h"
#include "platform/draw/camera.h"

class BaseEntity;
class PlayerEntity;

// The current and the wanted place of an orbiting camera. Distance is measured from the point it looks at, pitch from
// the horizon upwards, and yaw from +x towards +z. In metres and degrees.
struct Orbit {
  float lookAtHeight = 1.5f;  // height of that point above the followed point
  float minDistance = 2.7f, maxDistance = 15;  // limits for zooming
  float targetDistance = 12, realDistance = 12;
  float targetXRotation = 30, realXRotation = 30;
  float targetYRotation = 0, realYRotation = 0;
  float zoomFastDistance = 0;  // the distance before the camera moved close for a low angle
};

// The main camera. It circles the main player and stays in front of walls. It also turns, zooms and moves the player by
// the axes of InputManager. Add it to the player's node.
class FreeCamThirdPersonController : public Component, public Orbit {
 public:
  static constexpr float DefaultLookAtHeitht = 1.5f, defaultXRotation = 30, defaultYRotation = 35;

  bool crateRoleTrigger = false;  // set to turn the camera behind the player
  bool IsHeightChange = false;  // set when `lookAtHeight` has changed
  bool StartHit = false;  // set to report obstacles ahead of a flying player (FlyHitEvent)

  static Ref<FreeCamThirdPersonController> OfMainPlayer();  // none until the player has entered a scene
  void SetControlTarget(Ref<PlayerEntity> player, Ref<Camera> camera);
  void SetTargetDistance(float distance);  // saved for the next run
  static float PreferredDistance(float fallback);

  // Turns the camera behind the player: at once, or smoothly. With `isPathFind` it turns slowly, as during automatic
  // walks.
  void ResetCamera(float distance, bool immediate, bool isPathFind);
  void UseValueResetCamera(float distance, float yaw, bool reset);
  void ResetZhenYaoCamera() { UseValueResetCamera(targetDistance, defaultYRotation, true); }

  static float NormalizeAngle(float degrees);  // from 0 to below 360
  static bool FloatEqual(float a, float b);

 private:
  struct View {
    Vec3 position;
    Quat rotation;
    bool isClose;  // shows the world through the player's eyes
  };
  View CalcCamera(float pitch, float yaw, float distance) const;
  View BeforeWalls(View view, float& distance) const;
  Vec3 LookAtPoint() const;
  float BehindPlayer() const;
  void Take(const View& view, float pitch, float yaw, float distance);

  void OnUpdate() override;
  void OnLateUpdate() override;
  void OnDisable() override { IsHeightChange = true; }  // makes the camera update when it is enabled again
  void MovePlayer();
  void Turn(float distance, Vec2 drag);
  void EntityState(bool shown);  // hides the player while the camera is inside the player's body
  void OnFlyHitEvent();
  void FlyHitInvoke(float value);

  Ref<PlayerEntity> entity_;
  Ref<Camera> camera_;
  Vec3 lastEntityPosition_{0};
  bool isInPathFind_ = false, lastFrameMove_ = false, hasHit_ = false, lastState_ = true;
};
