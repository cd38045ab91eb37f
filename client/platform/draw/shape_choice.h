#pragma once
#include "platform/draw/mesh.h"

// Which of a mesh's shapes is drawn: the coarsest one of which nobody sees that it is. Where many figures are in
// view, each may be a little coarser, so that all of them together have no more triangles than the device draws with
// ease.
class ShapeChoice {
 public:
  static const Mesh& For(const Mesh& mesh, float pixelsPerMetre);
  static void Adapt();  // after all cameras have drawn

 private:
  static inline float tolerated_ = 0.7f;  // pixels by which a shape may be off
  static inline size_t triangles_ = 0;    // in this drawing
};
