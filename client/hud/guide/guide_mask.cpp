/*
 * Darkens the screen around a hole that closes in on a guide's widget, and decides who receives a
 * touch. PlayGuide chooses the first and the last half size, CloseIn stores them, OnUpdate shrinks
 * the hole and Build draws it. A touch beside the widget goes to the mask itself and so doesn't
 * reach what lies beneath.
 */
#include "hud/guide/guide_mask.h"

#include "net/network_manager.h"
#include "platform/widgets/canvas.h"
#include "records/guides.h"

REGISTER(UIGuideRect);
REGISTER(UIGuide);

std::pair<Vec2, Vec2> GuideMask::AreaOf(const Node& target) const {
  const auto corners = target.GetRect()->WorldCorners();
  return {Vec2(node->ToLocal(corners[0])), Vec2(node->ToLocal(corners[2]))};
}

void GuideMask::CloseIn(const Ref<Node>& target, Vec2 from, Vec2 to) {
  const auto [low, high] = AreaOf(*target);
  target_ = target;
  center_ = (low + high) / 2.0f;
  half_ = from;
  goal_ = to;
  speed_ = Vec2(0);
}

void GuideMask::OnUpdate() {
  if (!target_ || half_ == goal_) return;
  // A critically damped spring, solved exactly for the frame's length: from rest it reaches the
  // goal without swinging past it, and its course doesn't depend on the frame rate.
  const float frequency = 2 / smoothTime_, time = FrameClock::FrameTime(), fading = std::exp(-frequency * time);
  const Vec2 way = half_ - goal_, push = (speed_ + frequency * way) * time;
  half_ = goal_ + (way + push) * fading;
  speed_ = (speed_ - frequency * push) * fading;
  // The curve only comes closer and closer; setting the goal itself lets the first test stop the
  // redrawing.
  if (glm::length(half_ - goal_) < 0.01f) half_ = goal_;
  MarkChanged();
}

// The dark part is a ring between the outline of the hole and the same outline far outside the screen.
void GuideMask::Build(GraphicMesh& mesh) {
  constexpr float far = 10'000;
  // At least 1, since the scale below divides by the smaller half.
  const Vec2 half = glm::max(half_, Vec2(1));
  auto corner = [&](int i) {
    // With four corners the angles are 45, 135, 225 and 315 degrees, whose signs give the corners
    // of a rectangle. More corners give an ellipse.
    const float angle = glm::radians(45 + 360.0f * float(i) / float(corners_));
    const Vec2 way(std::cos(angle), std::sin(angle));
    return half * (corners_ == 4 ? glm::sign(way) : way);
  };
  const float scale = far / std::min(half.x, half.y);
  mesh.Use(nullptr);
  for (int i = 0; i < corners_; ++i)
    for (Vec2 at : {corner(i), corner(i) * scale}) mesh.AddCorner(center_ + at, Vec2(0), color);
  for (int i = 0; i < corners_; ++i) {
    // Even numbers are the hole's corners, odd ones those far outside; the remainder joins the
    // last corner to the first.
    const int here = 2 * i, next = 2 * ((i + 1) % corners_);
    mesh.AddTriangle(here, here + 1, next + 1);
    mesh.AddTriangle(here, next + 1, next);
  }
}

Ref<Node> GuideMask::TouchedAt(Vec2 point) {
  if (!target_ || !target_->IsActive()) return node;
  const auto [low, high] = AreaOf(*target_);
  const bool isIn = point.x >= low.x && point.y >= low.y && point.x <= high.x && point.y <= high.y;
  return isIn ? target_ : Ref<Node>(node);
}

void UIGuideRect::PlayGuide(const Ref<Node>& target) {
  CloseIn(target, node->GetRect()->Size() / 2.0f, target->GetRect()->Size() / 2.0f);
}
static bool IsList(const Ref<Node>& target) { return target && target->name == "VerticalScrollView"; }
Ref<Node> UIGuideRect::TouchedAt(Vec2 point) {
  // A list is covered by the mask even within the hole, so that OnPointer sees the touch first.
  Ref<Node> touched = IsList(target_) ? Ref<Node>(node) : GuideMask::TouchedAt(point);
  return touched == target_ && touched && touched->name == "polygon" ? touched->Parent() : touched;
}
void UIGuideRect::OnPointer(PointerKind kind, PointerEvent& event) {
  if (!IsList(target_)) return;
  // A touch ends the guide wherever it falls, but the list receives it only if it lies within the
  // list.
  Send(FinishGuide{});
  if (ScreenArea(*target_->GetRect()).Contains(event.position)) Pointers::Send(target_, kind, event);
}

void UIGuide::PlayGuide(const Ref<Node>& target, float radius) {
  const auto [low, high] = AreaOf(*target);
  const Vec2 center = (low + high) / 2.0f, screen = node->GetRect()->Size() / 2.0f;
  // Without a given radius, half the diagonal lets the circle enclose the widget: 60 by 80 gives
  // 50.
  guideDiameter = radius != 0 ? radius : glm::length(high - low) / 2;
  shown_ = std::max(shown_, glm::length(glm::abs(center) + screen));  // as far as the furthest corner
  CloseIn(target, Vec2(shown_), Vec2(guideDiameter));
}
