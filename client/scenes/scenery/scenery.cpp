/*
 * Gives scenery its small effects, such as fading near the line of sight, a light for characters,
 * and steady or repeating motion. The components share no state; each works from the frame and
 * visibility calls of its own node.
 */
#include "scenes/scenery/scenery.h"

#include "platform/draw/shaders.h"

REGISTER(GeometrySeeThrough);
REGISTER(CharacterLightSetup);
REGISTER(MovingShadows);
REGISTER(VisibleOrInvisible);
REGISTER(Alternation);
REGISTER(AnimatorReplay);

void GeometrySeeThrough::OnCreate() {
  if (!meshRenderer) meshRenderer = node->Get<MeshRenderer>();
  SetEnabled(meshRenderer && meshRenderer->WasSeen());
  material_ = meshRenderer ? meshRenderer->OwnMaterial() : nullptr;
  if (!material_) return;
  const Shader* solid = FindShader(material_->shader);
  if (const Shader* twin = solid ? SeeThrough(*solid) : nullptr) material_->shader = twin->name;
}

void GeometrySeeThrough::OnUpdate() {
  constexpr float clearest = 0.18f, clearAngle = 14;  // `clearest` is an opacity, `clearAngle` is in degrees
  Ref<Camera> camera = Camera::Main();
  if (!camera || !material_) return;
  const Vec3 away = node->Position() - camera->node->Position();
  if (away == Vec3(0)) return;
  const float angle =
      glm::degrees(std::acos(std::clamp(glm::dot(glm::normalize(away), camera->node->Forward()), -1.0f, 1.0f)));
  Color color = material_->GetColor("_Color");
  // With fadeAngle at 17, an object 15.5 degrees from the middle gets (15.5 - 14) / 3 = 0.5.
  // Nearer the middle it stops at 0.18, so it doesn't vanish. The 0.001 keeps the divisor positive
  // if fadeAngle is 14 or less.
  color.a = std::clamp((angle - clearAngle) / std::max(0.001f, fadeAngle - clearAngle), clearest, 1.0f);
  material_->SetColor("_Color", color);
}

void CharacterLightSetup::RefreshLight() {
  ShaderValues& values = GraphicsDevice::Current().globals;
  // The minus turns the direction of the light into the direction towards it. These values are
  // global, so the last refresh wins.
  values.SetVector("_CharacterLightDir", Vec4(-node->Forward(), 0));
  values.SetColor("_CharacterLightColor", color);
}

void MovingShadows::OnUpdate() {
  for (auto [axis, speed] : {std::pair(0, WindSpeedX), {2, WindSpeedZ}}) {
    Vec3 at = node->Position();
    // From 0 with a size of 50, an axis returns to 0 on the frame after it reaches 50 or -50. The
    // other axis keeps moving.
    if (std::abs(at[axis]) >= std::abs(initPos_[axis]) + LightCookieSize) at[axis] = initPos_[axis];
    else at[axis] += speed * FrameClock::FrameTime();
    node->SetPosition(at);
  }
}

void Alternation::OnUpdate() {
  const float time = FrameClock::FrameTime();
  node->SetPosition(node->Position() + Vec3(X_MoveSpeed, Y_MoveSpeed, Z_MoveSpeed) * time);
  node->SetLocalRotation(node->LocalRotation() * FromEuler(Vec3(X_RotateSpeed, Y_RotateSpeed, Z_RotateSpeed) * time));
  node->SetLocalScale(node->LocalScale() + Vec3(ScaleChangeSpeed * time));
}

void AnimatorReplay::OnDisable() {
  // Rewinds while the node is being hidden, so the next showing starts from the beginning.
  if (animator && animator->Controller()) animator->Play(animator->Current().state, 0, 0.0f);
}
