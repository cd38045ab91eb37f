#pragma once
#include "platform/anim/animator.h"
#include "platform/draw/renderer.h"
#include "platform/scene/listener.h"

// What level designers put on nodes to make a scene lively. Nothing else knows of these.

// Stands near the camera's line of sight without hiding what lies behind: the nearer to the middle of the
// view, the clearer.
class GeometrySeeThrough : public Component {
 public:
  FIELD(float, fadeAngle, 17);  // degrees from the middle where it becomes solid
  FIELD(Ref<MeshRenderer>, meshRenderer);  // none: the node's

 private:
  void OnCreate() override;
  void OnUpdate() override;
  void OnBecameVisible() override { SetEnabled(true); }
  void OnBecameInvisible() override { SetEnabled(false); }
  Ref<Material> material_;
};

// The light on figures; it shines along this node's forward direction.
class CharacterLightSetup : public Component {
 public:
  FIELD(Color, color);
  void RefreshLight();

 private:
  void OnEnable() override { RefreshLight(); }
};

// Shadows of clouds: they drift with the wind and begin anew after LightCookieSize metres.
class MovingShadows : public Component {
 public:
  FIELD(float, WindSpeedX);  // metres a second
  FIELD(float, WindSpeedZ);
  FIELD(float, LightCookieSize);

 private:
  void OnFirstFrame() override { initPos_ = node->Position(); }
  void OnUpdate() override;
  Vec3 initPos_{0};
};

// Tells somebody whether any camera sees the node.
class VisibleOrInvisible : public Component {
 public:
  FIELD(std::vector<SheetListener>, ChangeEvent);  // with whether it is visible
  bool isVisibleCam() const { return m_isVisibleCam_; }

 private:
  void OnBecameVisible() override { Tell(true); }
  void OnBecameInvisible() override { Tell(false); }
  void Tell(bool visible) {
    m_isVisibleCam_ = visible;
    CallAll(ChangeEvent, visible);
  }
  bool m_isVisibleCam_ = true;
};

// Drifts, turns and grows without end; metres, degrees and sizes a second.
class Alternation : public Component {
 public:
  FIELD(float, X_MoveSpeed);
  FIELD(float, Y_MoveSpeed);
  FIELD(float, Z_MoveSpeed);
  FIELD(float, X_RotateSpeed);
  FIELD(float, Y_RotateSpeed);
  FIELD(float, Z_RotateSpeed);
  FIELD(float, ScaleChangeSpeed);
  FIELD(Vec3, sourceScale, 0, 0, 0);  // each time it is shown

 private:
  void OnEnable() override { node->SetLocalScale(sourceScale); }
  void OnUpdate() override;
};

// An animation that begins anew each time its node is shown again.
class AnimatorReplay : public Component {
 public:
  FIELD(Ref<Animator>, animator);  // none: the node's

 private:
  void OnFirstFrame() override {
    if (!animator) animator = node->Get<Animator>();
  }
  void OnDisable() override;
};
