#pragma once
#include "platform/effects/particle_system.h"
#include "platform/widgets/tween.h"
#include "tables/effects.h"

// Parts of effects that their models carry.

// How an effect ends softly.
class EffectFadeOut : public Component {
 public:
  FIELD(Refs<ParticleSystem>, particleSystems);  // emit no more; what lives runs out
  FIELD(Refs<Tween>, tweeners);                  // do the fading

  void BeginFadeOut();
  void EnableFadeOut();  // ready for the next time: the tweens rest

 private:
  void OnDisable() override;
};

// What only better devices show.
class EffectQualitySwitcher : public Component {
 public:
  FIELD(Refs<Node>, optionals);
  FIELD(EffectRuntimeQuality, m_quality, EffectRuntimeQuality::High);  // that they show now
  void SetQuality(EffectRuntimeQuality quality);
};

// Fades the colour of all renderers below, or one of them.
class TweenTint : public Tween {
 public:
  FIELD(Color, from);
  FIELD(Color, to, 1, 1, 1, 0);
  void Apply(float factor, bool atEnd) override;
};

// Gives all renderers below a colour, softly whenever it is shown.
class SoftTint : public Component {
 public:
  FIELD(Color, color);
  FIELD(float, time, 0.25f);  // seconds

 private:
  void OnEnable() override {
    share_ = 0;
    Apply();
  }
  void OnUpdate() override;
  void Apply();
  float share_ = 0;
};

// Lies along its parent's direction and turns about it to the viewer.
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
