/*
 * Animates a node's anchored position, scale, opacity and rotation, each along its own path. The
 * setters widen their points to Vec3 and hand them to Set, which keeps one Path per kind in
 * `paths_`. Start sets the paths going; OnLateUpdate then advances their clocks, reads from the
 * curve how far along each path is, and lets Apply write the result to the node. `running_` stands
 * for the whole tween, `running` in a Path for a single property.
 */
#include "ui/motion/simple_tween.h"

#include "platform/widgets/canvas_group.h"

REGISTER(SimpleTween);

template <class T>
static std::vector<Vec3> Points(const std::vector<T>& values) {
  std::vector<Vec3> points;
  for (const T& value : values) {
    if constexpr (std::same_as<T, float>) points.emplace_back(value, 0, 0);
    else if constexpr (std::same_as<T, Vec2>) points.emplace_back(value, 0);
    else points.push_back(value);
  }
  return points;
}

void SimpleTween::SetTweenPosition(const std::vector<Vec2>& points, const Curve& curve) {
  Set(Kind::Position, Points(points), curve);
}
void SimpleTween::SetTweenScale(const std::vector<Vec2>& points, const Curve& curve) {
  Set(Kind::Scale, Points(points), curve);
}
void SimpleTween::SetTweenAlpha(const std::vector<float>& points, const Curve& curve) {
  Set(Kind::Alpha, Points(points), curve);
}
void SimpleTween::SetTweenRotation(const std::vector<Vec3>& points, const Curve& curve) {
  Set(Kind::Rotation, Points(points), curve);
}

// Returns the control point for a curve from `from` to `to` that passes through `middle`.
static Vec3 Control(Vec3 from, Vec3 middle, Vec3 to) {
  // A middle point that coincides with an end has no direction to it, and the division below would
  // be by zero.
  const float before = glm::distance(from, middle), after = glm::distance(to, middle);
  if (before == 0 || after == 0) return middle;
  // With from (0,0), middle (1,1) and to (2,0) this gives (1,2). At share 0.5 Apply then computes
  // 0.25 * from + 0.5 * (1,2) + 0.25 * to = (1,1), the middle.
  return middle - std::sqrt(before * after) / 2 * ((from - middle) / before + (to - middle) / after);
}

void SimpleTween::Set(Kind kind, std::vector<Vec3> points, const Curve& curve) {
  // Loads the fields first; otherwise a later OnCreate would replace the points given here.
  OnCreate();
  // In the order of Kind, which is the index.
  Curve* curves[] = {&positionCurve, &scaleCurve, &alphaCurve, &rotationCurve};
  Curve& own = *curves[int(kind)];
  // A given curve is kept in the field, so later calls without one use it again.
  if (!curve.IsEmpty()) own = curve;
  if (points.empty() || own.IsEmpty()) return;
  if (points.size() == 3) points[1] = Control(points[0], points[1], points[2]);
  auto path = std::ranges::find(paths_, kind, &Path::kind);
  if (path == paths_.end()) path = paths_.emplace(path);
  path->kind = kind;
  path->points = std::move(points);
  path->curve = own;
  path->running = false;
  path->elapsed = 0;
}

void SimpleTween::OnCreate() {  // code may call it before the node is shown
  // The flag is set before the calls below, because each of them reaches Set, which calls OnCreate
  // again.
  if (std::exchange(created_, true)) return;
  SetTweenPosition(positions);
  SetTweenScale(scales);
  SetTweenAlpha(alphas);
  SetTweenRotation(rotations);
}
void SimpleTween::OnEnable() {
  if (Immediately) Start(reverse);
}

void SimpleTween::Start(bool backwards) {
  OnCreate();
  running_ = true;
  reverse = backwards;
  for (Path& path : paths_) {
    path.running = true;
    path.elapsed = 0;
  }
}
void SimpleTween::Pause() {
  running_ = false;
  for (Path& path : paths_) path.running = false;
}
void SimpleTween::Connitue() {
  running_ = true;
  for (Path& path : paths_) path.running = true;
}
void SimpleTween::Reset() {
  OnCreate();
  running_ = false;
  for (Path& path : paths_) {
    path.running = false;
    path.elapsed = 0;
  }
  const auto fades = std::ranges::find(paths_, Kind::Alpha, &Path::kind);
  const bool isSet = fades != paths_.end();
  if (Ref<CanvasGroup> group = node->Get<CanvasGroup>(); group && (isSet || !alphas.empty()))
    group->opacity = isSet ? fades->points[0].x : alphas[0];
}

void SimpleTween::OnLateUpdate() {
  if (!running_) return;
  bool moves = false;
  for (Path& path : paths_) {
    if (!path.running) continue;
    const float total = path.curve.End();
    // With a total of 0.5, an elapsed 0.49 may still grow to 0.51. The next frame ends the path
    // with a share of exactly 1, or 0 in reverse, whatever the curve's last value is.
    path.running = path.elapsed <= total;
    if (path.running) path.elapsed += FrameClock::FrameTime() / std::max(0.001f, velocity);
    Apply(path, path.running ? path.curve.At(reverse ? total - path.elapsed : path.elapsed) : reverse ? 0 : 1);
    moves |= path.running;
  }
  if (moves) return;
  // Cleared before the callbacks, so that one of them can start a new run.
  running_ = false;
  if (loop) {
    CallAll(onLoopFinish);
    return Start(reverse);
  }
  reverse = false;
  CallAll(onFinish);
  finished();
}

void SimpleTween::Apply(const Path& path, float share) {
  const auto& points = path.points;
  Vec3 at;
  const float rest = 1 - share;
  // Two points make a straight line and three a quadratic Bézier curve; with any other number the
  // node stays as it is.
  if (points.size() == 2) at = rest * points[0] + share * points[1];
  else if (points.size() == 3) at = rest * rest * points[0] + 2 * rest * share * points[1] + share * share * points[2];
  else return;
  if (path.kind == Kind::Position && node->GetRect()) node->GetRect()->SetAnchoredPosition(Vec2(at));
  if (path.kind == Kind::Scale) node->SetLocalScale({at.x, at.y, 1});
  if (path.kind == Kind::Rotation) node->SetLocalEuler(at);
  if (Ref<CanvasGroup> group = path.kind == Kind::Alpha ? node->Get<CanvasGroup>() : nullptr) group->opacity = at.x;
}

void SetSimpleTweenResetPlay(WidgetOf<SimpleTween> tween, Callback<void()> onFinish) {
  if (!tween) return;
  tween->finished.RemoveAll();
  tween->onFinish.clear();
  if (onFinish) tween->finished.Add(std::move(onFinish));
  tween->Reset();
  tween->Play();
}
void SetSimpleTweenStop(WidgetOf<SimpleTween> tween) {
  if (tween) tween->Pause();
}
int SimIsRun(WidgetOf<SimpleTween> tween) { return tween ? tween->IsRun() : -1; }
