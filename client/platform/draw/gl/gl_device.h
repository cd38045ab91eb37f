#pragma once
#include <functional>
#include <memory>

#include "platform/draw/device.h"

// The window that shows the picture. If `show` is empty, the picture can only be read.
struct GlWindow {
  std::function<Vec2()> size;  // in pixels
  std::function<void()> show;  // shows the contents of framebuffer 0
  std::function<void()> lost;  // the driver has failed; drawing needs a new device
};

// Returns a device that draws with the current OpenGL ES 3 context, which must outlive it. Throws std::runtime_error if
// there is no such context. `samples` is the number per pixel of the player's picture; 0: what the machine can easily
// do.
std::unique_ptr<GraphicsDevice> MakeGlDevice(GlWindow window, int samples = 0);
