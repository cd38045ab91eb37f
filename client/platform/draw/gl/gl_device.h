#pragma once
#include <functional>
#include <memory>

#include "platform/draw/device.h"

// The window that the picture goes to. Without one (`show` is empty) it can only be read.
struct GlWindow {
  std::function<Vec2()> size;  // in pixels
  std::function<void()> show;  // what was drawn into framebuffer 0
  std::function<void()> lost;  // the driver has given up: only another device will draw again
};

// Draws with the OpenGL ES 3 context that is current, which must outlive the device. Throws
// std::runtime_error when there is none. Samples: how many a pixel of the player's
// picture has; 0: what the machine does with ease.
std::unique_ptr<GraphicsDevice> MakeGlDevice(GlWindow window, int samples = 0);
