#pragma once
#include "platform/widgets/tween.h"

ENUM(PropertyTypes, None = 0, Color, Vector, Float, TexParam);  // TexParam: scale and offset of a texture
ENUM(ColorLerpTypes, Curve = 0, Gradient);

// Changes one value that the shader of the node's renderer reads.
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

 private:
  Vec4 ColorAt(float factor) const;
};
