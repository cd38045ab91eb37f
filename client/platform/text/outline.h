#pragma once
#include "platform/widgets/graphic.h"

// A line around the graphics of its node, such as texts over the world. Add and remove it at any time.
class Outline : public MeshEffect {
 public:
  FIELD(Look<Color>, color, this, Color{0.102f, 0.157f, 0.2f, 1});
  FIELD(Look<float>, width, this, 2.0f);
  void Change(GraphicMesh& mesh) override;
};

// The graphics of its node once more, below and beside them.
class Shadow : public MeshEffect {
 public:
  FIELD(Look<Color>, color, this, Color{0, 0, 0, 0.5f});
  FIELD(Look<Vec2>, offset, this, Vec2(2, -2));
  void Change(GraphicMesh& mesh) override;
};
