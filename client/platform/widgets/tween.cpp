/*
 * Moves a clock between 0 and `duration`, forward or backward, and hands its share, bent by the
 * curve, to Apply of each kind of tween. Enabling starts the updates; the end disables them,
 * applies the last step and calls `finished`.
 */
#include "platform/widgets/tween.h"

#include "base/clock.h"
#include "platform/widgets/canvas_group.h"

REGISTER(TweenPosition);
REGISTER(TweenRotation);
REGISTER(TweenScale);
REGISTER(TweenSize);
REGISTER(TweenAlpha);
REGISTER(TweenColor);

// Keeps the time and the delay already waited, so turning round halfway continues from there. To
// start over, call ResetToBeginning after it, since that picks the end by direction.
void Tween::Play(int direction) {
  direction_ = direction;
  SetEnabled(true);
}

void Tween::ResetToBeginning() {
  time_ = direction_ > 0 ? 0 : duration;
  waited_ = 0;
  Apply(curve.At(direction_ > 0 ? 0 : 1), false);
}

void Tween::OnUpdate() {
  float seconds = FrameClock::FrameTime();
  if (waited_ < delay) {
    waited_ += seconds;
    if (waited_ < delay) return;
    // What exceeds the delay is played at once: 0.52 waited of 0.5 leaves 0.02.
    seconds = waited_ - delay;
  }
  time_ += seconds * direction_;
  bool over = direction_ > 0 ? time_ >= duration : time_ <= 0;
  if (over && repeat == TweenRepeat::Loop && duration > 0) {
    // Carries the overshoot into the next round: with a duration of 1, 1.05 becomes 0.05, and
    // -0.05 becomes 0.95.
    time_ = std::fmod(time_, duration) + (time_ < 0 ? duration : 0);
    over = false;
  } else if (over && repeat == TweenRepeat::PingPong) {
    direction_ = -direction_;
    over = false;
  }
  time_ = glm::clamp(time_, 0.0f, std::max(0.0f, duration));
  float way = duration > 0 ? time_ / duration : direction_ > 0 ? 1 : 0;
  if (over) SetEnabled(false);  // before the last step, because a listener may restart it
  Apply(curve.At(way), over);
  if (over) finished.CallPresent();
}

void TweenPosition::Apply(float factor, bool) {
  Vec3 at = glm::mix(from, to, factor);
  if (Rect* rect = node->GetRect()) rect->SetAnchoredPosition(Vec2(at));
  else node->SetLocalPosition(at);
}
void TweenSize::Apply(float factor, bool) {
  if (Rect* rect = node->GetRect()) rect->SetSize(glm::mix(from, to, factor));
}
void TweenAlpha::Apply(float factor, bool) {
  float alpha = glm::mix(from, to, factor);
  if (Ref<CanvasGroup> group = node->Get<CanvasGroup>()) group->opacity = alpha;
  else if (Ref<Graphic> graphic = node->Get<Graphic>())
    graphic->color = {graphic->color->r, graphic->color->g, graphic->color->b, alpha};
}
void TweenColor::Apply(float factor, bool) {
  auto mix = [&](float a, float b) { return a + (b - a) * factor; };
  if (Ref<Graphic> graphic = node->Get<Graphic>())
    graphic->color = {mix(from.r, to.r), mix(from.g, to.g), mix(from.b, to.b), mix(from.a, to.a)};
}
