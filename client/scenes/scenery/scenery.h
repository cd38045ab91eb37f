#pragma once
#include "platform/anim/animator.h"
#include "platform/draw/renderer.h"
#include "platform/scene/listener.h"

// Components that level designers add to nodes. No other code uses them.

// An object that becomes transparent near the camera's line of sight. The nearer it is to the middle of the view, the
// clearer it becomes.
class GeometrySeeThrough : public Component {
 public:
  FIELD(float, fadeAngle, 17);  // degrees from the middle at which it is solid
  FIELD(Ref<MeshRenderer>, meshRenderer);  // none: the one of this node

 private:
  void OnCreate() override;
  void OnUpdate() override;
  void OnBecameVisible() override { SetEnabled(true); }
  void OnBecameInvisible() override { SetEnabled(false); }
  Ref<Material> material_;
};

// The light on characters. It shines in the forward direction of this node.
class CharacterLightSetup : public Component {
 public:
  FIELD(Color, color);
  void RefreshLight();

 private:
  void OnEnable() override { RefreshLight(); }
};

// Shadows of clouds. They move with the wind and repeat after LightCookieSize metres.
class MovingShadows : public Component {
 public:
  FIELD(float, WindSpeedX);  // in metres per second
  FIELD(float, WindSpeedZ);
  FIELD(float, LightCookieSize);

 private:
  void OnFirstFrame() override { initPos_ = node->Position(); }
  void OnUpdate() override;
  Vec3 initPos_{0};
};

// Reports whether any camera sees the node.
class VisibleOrInvisible : public Component {
 public:
  FIELD(std::vector<SheetListener>, ChangeEvent);  // called with true if it is visible
  bool isVisibleCam() const { return isVisibleCam_; }

 private:
  void OnBecameVisible() override { Tell(true); }
  void OnBecameInvisible() override { Tell(false); }
  void Tell(bool visible) {
    isVisibleCam_ = visible;
    CallAll(ChangeEvent, visible);
  }
  bool isVisibleCam_ = true;
};

// Moves, turns and grows without end, in metres, degrees and sizes per second.
class Alternation : public Component {
 public:
  FIELD(float, X_MoveSpeed);
  FIELD(float, Y_MoveSpeed);
  FIELD(float, Z_MoveSpeed);
  FIELD(float, X_RotateSpeed);
  FIELD(float, Y_RotateSpeed);
  FIELD(float, Z_RotateSpeed);
  FIELD(float, ScaleChangeSpeed);
  FIELD(Vec3, sourceScale, 0, 0, 0);  // the scale each time it is shown

 private:
  void OnEnable() override { node->SetLocalScale(sourceScale); }
  void OnUpdate() override;
};

// Restarts an animation each time the node is shown.
class AnimatorReplay : public Component {
 public:
  FIELD(Ref<Animator>, animator);  // none: the one of this node

 private:
  void OnFirstFrame() override {
    if (!animator) animator = node->Get<Animator>();
  }
  void OnDisable() override;
};
