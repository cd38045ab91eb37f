/*
 * Fills a warning area on the ground and tests whether a point lies in it. Replay takes the
 * material of the first renderer below and restarts the clock that OnUpdate turns into the
 * filling. The two shapes supply Lay for the size and Reaches for the test. The size is laid out
 * in Replay alone, so a later change of it shows after the next Replay.
 */
#include "effects/alert_effect_helper.h"

REGISTER(AlertEffectHelper);
REGISTER(RectAlertEffectHelper);

static const ValueName& Filling() {
  static const ValueName filling = "_Scale";
  return filling;
}

void GroundAlert::Replay() {  // may be called before the effect is visible
  Ref<Renderer> renderer = node->GetBelow<Renderer>();
  material_ = renderer ? renderer->OwnMaterial() : nullptr;
  if (!material_) return;
  material_->SetColor("_Color", color);
  material_->SetFloat(Filling(), 0);
  elapsed_ = 0;
  playing_ = true;
  Lay(*material_, *renderer->node);
}

void GroundAlert::OnUpdate() {
  if (!playing_) return;
  elapsed_ += FrameClock::FrameTime();
  // With alertTime 3 and fadeoutTime 2, it is half full after 1.5 seconds, full after 3, and stops
  // after 5. An alertTime of 0 fills it at once and avoids the division.
  material_->SetFloat(Filling(), alertTime > 0 ? std::clamp(elapsed_ / alertTime, 0.0f, 1.0f) : 1);
  playing_ = elapsed_ <= alertTime + fadeoutTime;
}

bool GroundAlert::Covers(Vec3 place, float margin) const {
  // Turns the offset into the effect's own axes, so that the shapes can ignore its rotation.
  // Dropping y ignores height.
  const Vec3 way = glm::inverse(node->Rotation()) * (place - node->Position());
  return Reaches({way.x, way.z}, margin);
}

void AlertEffectHelper::Lay(Material&, Node& shape) { shape.SetLocalScale({2 * radius, 2 * radius, 1}); }

void RectAlertEffectHelper::Lay(Material& material, Node& shape) {
  if (length > 0) material.SetFloat("_Edge", 0.1f / length);
  // Moved ahead by half its length, a centred shape covers 0 to length, the same range that
  // Reaches tests.
  shape.SetLocalPosition({0, 0, length / 2});
  shape.SetLocalScale({width, length, 1});
}
bool RectAlertEffectHelper::Reaches(Vec2 place, float margin) const {
  return std::abs(place.x) < width / 2 + margin && place.y > -margin && place.y < length + margin;
}
