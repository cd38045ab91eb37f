#include "platform/draw/shape_choice.h"

#include "platform/draw/device.h"

const Mesh& ShapeChoice::For(const Mesh& mesh, float pixelsPerMetre) {
  if (!mesh.coarse) return mesh;
  const Mesh* shape = &mesh;
  while (shape->coarse && shape->coarse->change * pixelsPerMetre < tolerated_) shape = shape->coarse.get();
  for (auto& part : shape->parts) triangles_ += part.size() / 3;
  return *shape;
}

void ShapeChoice::Adapt() {  // in small steps, and only for clear differences
  constexpr float unseen = 0.7f, most = 4, step = 1.05f;
  // Phones draw 100,000 triangles easily, but shadows and names need some of them. Without a card, each triangle costs
  // time.
  const size_t mostTriangles = GraphicsDevice::Current().hasCard ? 90'000 : 20'000;
  const size_t now = std::exchange(triangles_, 0);
  if (now > mostTriangles) tolerated_ = std::min(most, tolerated_ * step);
  else if (now < mostTriangles * 3 / 4) tolerated_ = std::max(unseen, tolerated_ / step);
}
