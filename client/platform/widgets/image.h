#pragma once
#include "platform/draw/texture.h"
#include "platform/widgets/graphic.h"

// How a picture fills its rectangle. Framed keeps the width of the sprite's borders. Without borders it equals
// Stretched.
ENUM(ImageKind, Framed, Stretched, Tiled);
ENUM(ImageFill, All, Horizontal, Vertical, Radial);

// Shows a sprite, or a plain colour if it has none.
class Image : public Graphic {
 public:
  FIELD(Measure<Ref<Sprite>>, sprite, this);
  FIELD(Measure<Ref<Sprite>>, overrideSprite, this);  // replaces `sprite` while set, such as for a pressed button
  FIELD(Look<ImageKind>, kind, this);
  FIELD(Look<bool>, keepAspect, this);  // keeps the sprite's proportions and leaves the rest of the rectangle empty

  FIELD(Look<ImageFill>, fill, this);
  FIELD(Look<float>, fillAmount, this, 1.0f);  // the visible part: 0 nothing, 1 everything
  FIELD(Look<bool>, fillReversed, this);       // starts at the right or the top, or runs anticlockwise
  FIELD(Look<float>, fillStart, this);         // for Radial: degrees clockwise from the top

  FIELD(float, hitAlpha);  // gets pointer events only where the sprite's alpha is at least this

  Ref<Sprite> Shown() const { return overrideSprite ? overrideSprite : sprite; }

  void Build(GraphicMesh& mesh) override;
  Vec2 PreferredSize() override;
  bool Meets(Vec2 localPoint) override;

 private:
  Box2 DrawnArea() const;
  Box2 SolidPart(const Box2& area) const;
};

// Shows a whole texture, such as the picture of a camera or one that code has painted. Shows nothing without a
// texture.
class RawImage : public Graphic {
 public:
  FIELD(Measure<Ref<Texture>>, texture, this);
  FIELD(Look<Vec4>, part, this, {0, 0, 1, 1});  // of the texture: left, bottom, right, top; from 0 to 1

  void Build(GraphicMesh& mesh) override;
  Vec2 PreferredSize() override;
};

// An invisible area that gets pointer events.
class TouchArea : public Graphic {
 public:
  void Build(GraphicMesh&) override {}
};
