/*
 * Blends a shader value between two ends or along a list of colours. Numbers and Take convert
 * between the typed fields and a Vec4, so that Apply can mix each property type in the same way
 * before value() hands the result to the renderer.
 */
#include "ui/motion/tween_material.h"

#include "platform/draw/renderer.h"

REGISTER(TweenMaterial);

Vec4 TweenMaterial::Numbers(const Color& color, Vec4 vector, float number) const {
  if (propertyType == PropertyTypes::Color) return {color.r, color.g, color.b, color.a};
  return propertyType == PropertyTypes::Float ? Vec4(number, 0, 0, 0) : vector;
}
void TweenMaterial::Take(Vec4 numbers, Color& color, Vec4& vector, float& number) const {
  if (propertyType == PropertyTypes::Color) color = {numbers.x, numbers.y, numbers.z, numbers.w};
  else if (propertyType == PropertyTypes::Float) number = numbers.x;
  else vector = numbers;
}

std::optional<Vec4> TweenMaterial::value() const {
  Ref<Renderer> renderer = node->Get<Renderer>();
  if (!renderer || propertyType == PropertyTypes::None) return {};
  return renderer->GetValue(Name());
}
void TweenMaterial::value(Vec4 now) {
  Ref<Renderer> renderer = node->Get<Renderer>();
  if (renderer && propertyType != PropertyTypes::None) renderer->SetValue(Name(), now);
}

void TweenMaterial::Apply(float factor, bool) {
  factor = glm::clamp(factor, 0.0f, 1.0f);
  // An empty gradient falls back to the two ends, as the index below needs at least one colour.
  if (propertyType != PropertyTypes::Color || colorLerpType == ColorLerpTypes::Curve || colorGradient.empty())
    return value(glm::mix(from(), to(), factor));
  const float place = factor * float(colorGradient.size() - 1);
  // Three colours and a factor of 0.75 give place 1.5, halfway between keys 1 and 2. At factor 1
  // both keys are the last one.
  const size_t before = size_t(place), after = std::min(before + 1, colorGradient.size() - 1);
  const auto colorAt = [this](size_t key) { return Numbers(colorGradient[key], {}, 0); };
  value(glm::mix(colorAt(before), colorAt(after), place - float(before)));
}
