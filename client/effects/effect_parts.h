#pragma once
#include "platform/effects/particle_system.h"
#include "platform/widgets/tween.h"
#include "tables/effects.h"

// Components in the models of effects.

// Ends an effect gradually.
class EffectFadeOut : public Component {
 public:
  FIELD(Refs<ParticleSystem>, particleSystems);  // these stop emitting; particles that exist play to their end
  FIELD(Refs<Tween>, tweeners);                  // these do the fading

  void BeginFadeOut();
  void EnableFadeOut();  // prepares for the next use: switches the tweens off

 private:
  void OnDisable() override;
};

// Parts of an effect that only faster devices show.
class EffectQualitySwitcher : public Component {
 public:
  FIELD(Refs<Node>, optionals);
  FIELD(EffectRuntimeQuality, m_quality, EffectRuntimeQuality::High);  // the current quality
  void SetQuality(EffectRuntimeQuality quality);
};

// Fades the colour of all renderers below, or of one of them.
class TweenTint : public Tween {
 public:
  FIELD(Color, from);
  FIELD(Color, to, 1, 1, 1, 0);
  void Apply(float factor, bool atEnd) override;
};

// Fades all renderers below to a colour each time the node is shown.
class SoftTint : public Component {
 public:
  FIELD(Color, color);
  FIELD(float, time, 0.25f);  // in seconds

 private:
  void OnEnable() override {
    share_ = 0;
    Apply();
  }
  void OnUpdate() override;
  void Apply();
  float share_ = 0;
};

// Points in the direction of its parent, and turns around that axis towards the camera.
class StrechedBillboard : public Component {
  void OnLateUpdate() override;
};

class DestoryNodeForSecond : public Component {
 public:
  FIELD(float, m_second, 2.0f);

 private:
  void OnFirstFrame() override { StartRoutine(Wait()); }
  Routine Wait() {
    co_await Seconds(m_second);
    Scene::DestroyNow(Ref<Node>(node));
  }
};
