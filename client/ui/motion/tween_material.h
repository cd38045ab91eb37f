#pragma once
#include "platform/widgets/tween.h"

ENUM(PropertyTypes, None = 0, Color, Vector, Float, TexParam);  // TexParam: scale and offset of a texture
ENUM(ColorLerpTypes, Curve = 0, Gradient);

// Animates one value of the shader of the node's renderer.
class TweenMaterial : public Tween {
 public:
  FIELD(std::string, propertyName);
  FIELD(PropertyTypes, propertyType);
  FIELD(ColorLerpTypes, colorLerpType);
  FIELD(std::vector<Color>, colorGradient);  // evenly spread over the time
  FIELD(Color, fromColor);
  FIELD(Color, toColor);
  FIELD(Vec4, fromVector, 0, 0, 0, 0);
  FIELD(Vec4, toVector, 0, 0, 0, 0);
  FIELD(float, fromFloat);
  FIELD(float, toFloat);
  void Apply(float factor, bool atEnd) override;

  // As numbers: a float is in x, a colour is red, green, blue, alpha.
  Vec4 from() const { return Numbers(fromColor, fromVector, fromFloat); }
  Vec4 to() const { return Numbers(toColor, toVector, toFloat); }
  std::optional<Vec4> value() const;  // none without a renderer
  void value(Vec4 now);

  // lasting
  void from(Vec4 first) { Take(first, fromColor, fromVector, fromFloat); }
  void to(Vec4 last) { Take(last, toColor, toVector, toFloat); }
  void SetStartToCurrentValue() { from(value().value_or(from())); }
  void SetEndToCurrentValue() { to(value().value_or(to())); }
  void SetCurrentValueToStart() { value(from()); }
  void SetCurrentValueToEnd() { value(to()); }

 private:
  Vec4 Numbers(const Color& color, Vec4 vector, float number) const;
  void Take(Vec4 numbers, Color& color, Vec4& vector, float& number) const;
  std::string Name() const { return propertyName + (propertyType == PropertyTypes::TexParam ? "_ST" : ""); }
};
