#include "platform/draw/shape_choice.h"

const Mesh& ShapeChoice::For(const Mesh& mesh, float pixelsPerMetre) {
  if (!mesh.coarse) return mesh;
  const Mesh* shape = &mesh;
  while (shape->coarse && shape->coarse->change * pixelsPerMetre < tolerated_) shape = shape->coarse.get();
  for (auto& part : shape->parts) triangles_ += part.size() / 3;
  return *shape;
}

void ShapeChoice::Adapt() {  // step by step, and not for every small change
  constexpr float unseen = 0.7f, most = 4, step = 1.05f;
  const size_t now = std::exchange(triangles_, 0);
  if (now > mostTriangles) tolerated_ = std::min(most, tolerated_ * step);
  else if (now < mostTriangles * 3 / 4) tolerated_ = std::max(unseen, tolerated_ / step);
}
