#pragma once
#include "platform/draw/camera.h"

// A component that draws something: renderers, particles, canvases. While it is shown, it is asked
// in every frame, by each camera that shows the layer of its node.
class DrawSource : public Component {
 public:
  DrawSource();
  ~DrawSource() override;

  // Adds what this camera shall draw. What items point to stays as it is until the frame has been drawn.
  virtual void Collect(const Camera& camera, std::vector<DrawItem>& items) = 0;

  static void CollectAll(const Camera& camera, std::vector<DrawItem>& items);

 private:
  size_t place_;
};
