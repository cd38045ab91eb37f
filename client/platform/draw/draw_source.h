#pragma once
#include "platform/draw/camera.h"

// Base of components that draw: renderers, particles, canvases. While it is shown, each camera that sees the layer of
// its node asks it every frame.
class DrawSource : public Component {
 public:
  DrawSource();
  ~DrawSource() override;

  // Adds the items that `camera` should draw. The data they point to must not change until the frame is drawn.
  virtual void Collect(const Camera& camera, std::vector<DrawItem>& items) = 0;

  static void CollectAll(const Camera& camera, std::vector<DrawItem>& items);

 private:
  size_t place_;
};
