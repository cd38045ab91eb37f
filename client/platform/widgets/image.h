#pragma once
#include "platform/draw/texture.h"
#include "platform/widgets/graphic.h"

// How a picture covers its rectangle. Framed keeps the sprite's cuts unstretched; without cuts it is
// the same as Stretched.
ENUM(ImageKind, Framed, Stretched, Tiled);
ENUM(ImageFill, All, Horizontal, Vertical, Radial);

// A sprite, or a plain colour without one.
class Image : public Graphic {
 public:
  FIELD(Measure<Ref<Sprite>>, sprite, this);
  FIELD(Measure<Ref<Sprite>>, overrideSprite, this);  // shown instead while it is set: pressed, chosen
  FIELD(Look<ImageKind>, kind, this);
  FIELD(Look<bool>, keepAspect, this);  // it does not fill the rectangle then

  FIELD(Look<ImageFill>, fill, this);
  FIELD(Look<float>, fillAmount, this, 1.0f);  // the part that is seen: 0 nothing, 1 all
  FIELD(Look<bool>, fillReversed, this);       // from the right, from above, against the clock
  FIELD(Look<float>, fillStart, this);         // radial: degrees clockwise from the top

  FIELD(float, hitAlpha);  // pointers meet it where the sprite's alpha is at least this

  Ref<Sprite> Shown() const { return overrideSprite ? overrideSprite : sprite; }

  void Build(GraphicMesh& mesh) override;
  Vec2 PreferredSize() override;
  bool Meets(Vec2 localPoint) override;

 private:
  Box2 DrawnArea() const;
  Box2 SolidPart(const Box2& area) const;
};

// A whole texture, such as what a camera sees or what code has painted; nothing until it has one.
class RawImage : public Graphic {
 public:
  FIELD(Measure<Ref<Texture>>, texture, this);
  FIELD(Look<Vec4>, part, this, {0, 0, 1, 1});  // of the texture: x, y, right, top

  void Build(GraphicMesh& mesh) override;
  Vec2 PreferredSize() override;
};

// Draws nothing and meets pointers: a surface to touch.
class TouchArea : public Graphic {
 public:
  void Build(GraphicMesh&) override {}
};
