#pragma once
#include "base/curve.h"
#include "platform/scene/listener.h"
#include "ui/widgets/widget_of.h"

// Moves, scales, fades and rotates its widget through two or three points, each along its own curve. A path of three
// points passes through the middle one. A property without points or without a curve doesn't change. Fading needs a
// CanvasGroup on the node.
class SimpleTween : public Component {
 public:
  FIELD(std::vector<Vec2>, positions);  // anchored positions
  FIELD(Curve, positionCurve, Curve());
  FIELD(std::vector<Vec2>, scales);
  FIELD(Curve, scaleCurve, Curve());
  FIELD(std::vector<float>, alphas);
  FIELD(Curve, alphaCurve, Curve());
  FIELD(std::vector<Vec3>, rotations);  // in degrees
  FIELD(Curve, rotationCurve, Curve());
  FIELD(bool, Immediately);             // plays whenever it is shown
  FIELD(float, velocity, 1.0f);         // a factor for the time: 2 takes twice as long as the curves say
  FIELD(bool, reverse);                 // the direction of the current run, or of the first
  FIELD(bool, loop);
  FIELD(std::vector<SheetListener>, onFinish);
  FIELD(std::vector<SheetListener>, onLoopFinish);
  CallbackList<> finished;

  // Replaces the points, and the curve if one is given.
  void SetTweenPosition(const std::vector<Vec2>& points, const Curve& curve = {});
  void SetTweenScale(const std::vector<Vec2>& points, const Curve& curve = {});
  void SetTweenAlpha(const std::vector<float>& points, const Curve& curve = {});
  void SetTweenRotation(const std::vector<Vec3>& points, const Curve& curve = {});

  void Play() { Start(false); }
  void ReversePlay() { Start(true); }
  void Pause();
  void Connitue();
  void Reset();  // goes back to the start, and shows the first opacity at once
  bool IsRun() const { return running_; }

 protected:
  void OnCreate() override;
  void OnEnable() override;
  void OnLateUpdate() override;

 private:
  enum class Kind { Position, Scale, Alpha, Rotation };
  struct Path {
    Kind kind = Kind::Position;
    std::vector<Vec3> points;
    Curve curve;
    float elapsed = 0;
    bool running = false;
  };
  void Set(Kind kind, std::vector<Vec3> points, const Curve& curve);
  void Start(bool backwards);
  void Apply(const Path& path, float share);

  std::vector<Path> paths_;
  bool running_ = false, created_ = false;
};

// `onFinish` replaces the action set before.
void SetSimpleTweenResetPlay(WidgetOf<SimpleTween> tween, Callback<void()> onFinish = {});
void SetSimpleTweenStop(WidgetOf<SimpleTween> tween);
int SimIsRun(WidgetOf<SimpleTween> tween);  // lasting: returns 1 or 0, or -1 without a tween
