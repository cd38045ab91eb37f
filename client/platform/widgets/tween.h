#pragma once
#include "base/curve.h"
#include "platform/widgets/graphic.h"

ENUM(TweenRepeat, Once, Loop, PingPong);

// Changes a value from one key to another along a curve. It plays while it is enabled and disables itself at the end.
// So a tween that is enabled in its sheet plays when its node is first shown.
class Tween : public Component {
 public:
  FIELD(float, duration, 1.0f);  // in seconds of game time
  FIELD(float, delay);           // in seconds, before it starts
  FIELD(Curve, curve, Curve::EaseOut());  // maps 0 to 1 onto 0 to 1
  FIELD(TweenRepeat, repeat);
  CallbackList<> finished;

  void PlayForward() { Play(1); }
  void PlayBackward() { Play(-1); }
  void ResetToBeginning();  // shows the first key at once and keeps playing if it is enabled

  // Sets the value. `factor` is 0 at the first key and 1 at the last, after applying the curve. `atEnd` is set in
  // the last call.
  virtual void Apply(float factor, bool atEnd) = 0;

 protected:
  void OnUpdate() override;

 private:
  void Play(int direction);
  float time_ = 0, waited_ = 0;
  int direction_ = 1;
};

class TweenPosition : public Tween {  // the anchored position of a rectangle, else the local position
 public:
  FIELD(Vec3, from, 0, 0, 0);
  FIELD(Vec3, to, 0, 0, 0);
  void Apply(float factor, bool atEnd) override;
};
class TweenRotation : public Tween {
 public:
  FIELD(Vec3, from, 0, 0, 0);  // in degrees
  FIELD(Vec3, to, 0, 0, 0);
  void Apply(float factor, bool) override { node->SetLocalEuler(glm::mix(from, to, factor)); }
};
class TweenScale : public Tween {
 public:
  FIELD(Vec3, from, 1, 1, 1);
  FIELD(Vec3, to, 1, 1, 1);
  void Apply(float factor, bool) override { node->SetLocalScale(glm::mix(from, to, factor)); }
};
class TweenSize : public Tween {
 public:
  FIELD(Vec2, from, 0, 0);
  FIELD(Vec2, to, 0, 0);
  void Apply(float factor, bool atEnd) override;
};
class TweenAlpha : public Tween {  // changes the node's CanvasGroup, or else its graphic
 public:
  FIELD(float, from, 0.0f);
  FIELD(float, to, 1.0f);
  void Apply(float factor, bool atEnd) override;
};
class TweenColor : public Tween {
 public:
  FIELD(Color, from);
  FIELD(Color, to);
  void Apply(float factor, bool atEnd) override;
};
