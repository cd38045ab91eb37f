#pragma once
#include "platform/widgets/graphic.h"

// Draws an outline around the graphics of its node, such as names over figures. It can be added and removed at any
// time.
class Outline : public MeshEffect {
 public:
  FIELD(Look<Color>, color, this, Color{0.102f, 0.157f, 0.2f, 1});
  FIELD(Look<float>, width, this, 2.0f);
  void Change(GraphicMesh& mesh) override;
};

// Draws a shadow of the graphics of its node, slightly below and beside them.
class Shadow : public MeshEffect {
 public:
  FIELD(Look<Color>, color, this, Color{0, 0, 0, 0.5f});
  FIELD(Look<Vec2>, offset, this, Vec2(2, -2));
  void Change(GraphicMesh& mesh) override;
};
