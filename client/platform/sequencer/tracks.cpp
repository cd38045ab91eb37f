/*
 * Places cameras and figures by an item's time alone, so that the path doesn't depend on the
 * length of frames. Most of the work is to turn the time into a share from 0 to 1, find a point or
 * a direction for it and apply that in world space. Walks and turns store the figure's rotation in
 * Begin, because Move blends from there. Items that move a figure find it through SequenceActor
 * and leave the step out if there is none.
 */
#include "platform/sequencer/tracks.h"

#include <glm/gtx/spline.hpp>

#include "platform/draw/camera.h"

REGISTER_AS(ShotItem, "shot");
REGISTER(StagedFigure);
REGISTER(SequenceActor);
REGISTER_AS(WalkItem, "walk");
REGISTER_AS(ShowItem, "show");
REGISTER_AS(TurnItem, "turn");
REGISTER(AnimationTimeline);

static float Soft(float share) { return share * share * (3 - 2 * share); }
// An item without a length is at its end at once, which also avoids a division by zero.
static float ShareOf(float time, float seconds) { return seconds > 0 ? std::clamp(time / seconds, 0.0f, 1.0f) : 1.0f; }

Vec3 PointOnCurve(const std::vector<Vec3>& points, float share) {
  if (points.empty()) return Vec3(0);
  const int last = int(points.size()) - 1;
  // The gaps between points get equal parts of `share`, whatever their length. With 3 points, 0.75
  // gives 1.5, halfway from point 1 to point 2. `from` stops at the last gap, so a share of 1 ends
  // on the last point.
  const float along = share * float(last);
  const int from = std::clamp(int(along), 0, std::max(0, last - 1));
  auto point = [&](int i) { return points[size_t(std::clamp(i, 0, last))]; };
  return glm::catmullRom(point(from - 1), point(from), point(from + 1), point(from + 2), along - float(from));
}

Vec3 PointOnWay(const std::vector<Vec3>& points, float metres) {
  if (points.empty()) return Vec3(0);
  for (size_t i = 1; i < points.size(); ++i) {
    const float step = glm::distance(points[i - 1], points[i]);
    // With points at 0, 3 and 7 metres and `metres` 5, the first step leaves 2, and 2 of 4 is the
    // middle of the second line. Negative values give the first point. `step > 0` skips a point
    // that occurs twice.
    if (metres <= step && step > 0) return glm::mix(points[i - 1], points[i], std::max(0.0f, metres / step));
    metres -= step;
  }
  return points.back();
}

void ShotItem::Move(float time) {
  if (way.empty() || looks.empty()) return;
  float share = ShareOf(time, seconds);
  if (soft) share = Soft(share);
  node->SetPosition(ToWorld(PointOnCurve(way, share)));
  node->LookAt(ToWorld(PointOnCurve(looks, share)));
  if (Ref<Camera> camera = node->Get<Camera>(); camera && !lens.empty())
    camera->fieldOfView = glm::mix(lens.front(), lens.back(), share);
}

// ---- figures

void StagedFigure::OnCreate() {
  Ref<Node> figure = pattern ? pattern->Copy(node) : nullptr;
  Ref<Animator> animator = figure ? figure->Get<Animator>() : nullptr;
  if (animator && moves) animator->SetController(moves);
}

Ref<Node> SequenceActor::For(const Component& item) {
  Ref<SequenceActor> its = item.node->Get<SequenceActor>();
  return its ? its->actor : nullptr;
}

static constexpr float TurnTime = 0.35f;  // seconds that a figure takes to turn when it starts walking

void WalkItem::Begin() {
  length_ = 0;
  for (size_t i = 1; i < way.size(); ++i) length_ += glm::distance(way[i - 1], way[i]);
  if (Ref<Node> actor = SequenceActor::For(*this)) before_ = actor->Rotation();
}

void WalkItem::Move(float time) {
  Ref<Node> actor = SequenceActor::For(*this);
  if (!actor || way.size() < 2) return;
  constexpr float Reach = 0.4f;  // metres ahead and behind; gives smooth turns at corners
  const float gone = ShareOf(time, seconds) * length_;
  actor->SetPosition(ToWorld(PointOnWay(way, gone)));
  if (slides) return;
  Vec3 ahead = ToWorld(PointOnWay(way, gone + Reach)) - ToWorld(PointOnWay(way, gone - Reach));
  ahead.y = 0;
  // A path that goes straight up or has no length gives no direction, so the figure keeps its
  // rotation.
  if (glm::dot(ahead, ahead) > 1e-6f)
    actor->SetRotation(glm::slerp(before_, LookRotation(ahead), ShareOf(time, TurnTime)));
}

void TurnItem::Begin() {
  if (Ref<Node> actor = SequenceActor::For(*this)) before_ = actor->Rotation();
}
void TurnItem::Move(float time) {
  Ref<Node> actor = SequenceActor::For(*this);
  if (!actor) return;
  Vec3 ahead = ToWorld(to) - actor->Position();
  ahead.y = 0;
  actor->SetRotation(glm::slerp(before_, LookRotation(ahead), Soft(ShareOf(time, seconds))));
}

void AnimationTimeline::Move(float time) {
  constexpr float Mix = 0.2f;  // as a share of the new state's length
  Ref<Node> actor = SequenceActor::For(*this);
  if (!animator_ && actor) animator_ = actor->GetBelow<Animator>();
  if (!animator_) return;  // the actor doesn't exist yet
  const size_t before = next_;
  while (next_ < cues.size() && cues[next_].at <= time) ++next_;
  if (next_ == before) return;
  // If several cues were passed since the last call, only the latest is played. The first time
  // there is no earlier cue to mix with, so its state starts directly.
  const AnimationCue& cue = cues[next_ - 1];
  animator_->SetFloat("stride", cue.stride);
  if (before == 0) animator_->Play(cue.state, Animator::anyLayer, 0);
  else animator_->CrossFade(cue.state, Mix, Animator::anyLayer, 0);
}
