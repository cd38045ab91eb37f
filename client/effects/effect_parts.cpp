/*
 * Moves the parts of an effect's model: fading, tinting, optional nodes, turning to the camera and
 * timed removal. Models are reused, so the parts must return to their first state. For fading,
 * EnableFadeOut switches the tweens off before the model is shown, BeginFadeOut plays them, and
 * OnDisable rewinds them when it is hidden.
 */
#include "effects/effect_parts.h"

#include "platform/draw/camera.h"

REGISTER(EffectFadeOut);
REGISTER(EffectQualitySwitcher);
REGISTER(TweenTint);
REGISTER(SoftTint);
REGISTER(StrechedBillboard);
REGISTER(DestoryNodeForSecond);

void EffectFadeOut::BeginFadeOut() {
  for (auto& system : particleSystems)
    if (system) system->Stop(false);
  for (auto& tween : tweeners)
    if (tween) tween->PlayForward();
}
void EffectFadeOut::EnableFadeOut() {
  for (auto& tween : tweeners)
    if (tween) tween->SetEnabled(false);
}
void EffectFadeOut::OnDisable() {
  for (auto& tween : tweeners)
    if (tween) tween->ResetToBeginning();
}

void EffectQualitySwitcher::SetQuality(EffectRuntimeQuality quality) {
  // An unchanged quality leaves the optional nodes as they are, including any that other code has
  // switched.
  if (std::exchange(m_quality, quality) == quality) return;
  for (auto& optional : optionals)
    if (optional) optional->SetActive(quality == EffectRuntimeQuality::High);
}

static void SetTint(Node& node, Vec4 tint) {
  static const ValueName color = "_Color";
  for (auto& renderer : node.GetAllBelow<Renderer>()) renderer->SetValue(color, tint);
}
void TweenTint::Apply(float factor, bool) {
  SetTint(*node, glm::mix(Vec4(from.r, from.g, from.b, from.a), Vec4(to.r, to.g, to.b, to.a), factor));
}

void SoftTint::OnUpdate() {
  if (share_ >= 1) return;
  // With time 0.25, a frame of 0.05 seconds adds 0.2, so the full alpha is reached after about
  // five frames. A time of 0 gives it at once.
  share_ = time > 0 ? std::min(1.0f, share_ + FrameClock::FrameTime() / time) : 1;
  Apply();
}
void SoftTint::Apply() { SetTint(*node, {color.r, color.g, color.b, color.a * share_}); }

void StrechedBillboard::OnLateUpdate() {
  Ref<Camera> camera = Camera::Main();
  Ref<Node> parent = node->Parent();
  if (!camera || !parent) return;
  const Vec3 along = glm::normalize(parent->Forward()), view = node->Position() - camera->node->Position();
  const Vec3 aside = glm::cross(along, view);
  // If the camera looks straight along the axis, the cross product is almost 0 and has no usable
  // direction, so the last rotation stays. Otherwise the second product is at right angles to the
  // axis, which remains the up direction.
  if (glm::length(aside) > 1e-6f) node->SetRotation(LookRotation(glm::cross(glm::normalize(aside), along), along));
}
