#pragma once
#include "platform/draw/mesh.h"

// Chooses which version of a mesh to draw: the coarsest one that looks the same. If many figures are in view, slightly
// coarser ones are allowed, to keep the total number of triangles low enough for the device.
class ShapeChoice {
 public:
  static const Mesh& For(const Mesh& mesh, float pixelsPerMetre);
  static void Adapt();  // called after all cameras have drawn

 private:
  static inline float tolerated_ = 0.7f;  // how many pixels a coarser mesh may be off
  static inline size_t triangles_ = 0;    // drawn in this frame
};
