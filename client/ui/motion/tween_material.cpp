#include "ui/motion/tween_material.h"

#include "platform/draw/renderer.h"

REGISTER(TweenMaterial);

static Vec4 Numbers(const Color& color) { return {color.r, color.g, color.b, color.a}; }

Vec4 TweenMaterial::ColorAt(float factor) const {
  if (colorLerpType == ColorLerpTypes::Curve || colorGradient.empty())
    return glm::mix(Numbers(fromColor), Numbers(toColor), factor);
  const float place = factor * (colorGradient.size() - 1);
  const size_t before = size_t(place), after = std::min(before + 1, colorGradient.size() - 1);
  return glm::mix(Numbers(colorGradient[before]), Numbers(colorGradient[after]), place - before);
}

void TweenMaterial::Apply(float factor, bool) {
  Ref<Renderer> renderer = node->Get<Renderer>();
  if (!renderer || propertyType == PropertyTypes::None) return;
  factor = glm::clamp(factor, 0.0f, 1.0f);
  ShaderValues values = renderer->GetValues();
  if (propertyType == PropertyTypes::Color) values.SetVector(propertyName, ColorAt(factor));
  else if (propertyType == PropertyTypes::Float) values.SetFloat(propertyName, glm::mix(fromFloat, toFloat, factor));
  else
    values.SetVector(
        propertyName + (propertyType == PropertyTypes::TexParam ? "_ST" : ""), glm::mix(fromVector, toVector, factor));
  renderer->SetValues(std::move(values));
}
