#include "effects/alert_effect_helper.h"

REGISTER(AlertEffectHelper);

static const ValueName& Filling() {
  static const ValueName filling = "_Scale";
  return filling;
}

void AlertEffectHelper::Replay() {  // perhaps before it is shown
  Ref<Renderer> renderer = node->GetBelow<Renderer>();
  material_ = renderer ? renderer->OwnMaterial() : nullptr;
  circle_ = renderer ? Ref<Node>(renderer->node) : nullptr;
  if (!material_) return;
  material_->SetColor("_Color", color);
  material_->SetFloat(Filling(), 0);
  elapsed_ = 0, playing_ = true;
  circle_->SetLocalScale({2 * radius, 2 * radius, 1});
}

void AlertEffectHelper::OnUpdate() {
  if (!playing_) return;
  elapsed_ += FrameClock::FrameTime();
  material_->SetFloat(Filling(), alertTime > 0 ? std::clamp(elapsed_ / alertTime, 0.0f, 1.0f) : 1);
  playing_ = elapsed_ <= alertTime + fadeoutTime;
}
