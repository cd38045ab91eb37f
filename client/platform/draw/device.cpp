/*
 * Holds the one graphics device in use. Current creates a NullDevice if there is none, also after
 * Use was given none. Use destroys the previous device, so references to it end there.
 */
#include "platform/draw/device.h"

namespace {
class NullDevice : public GraphicsDevice {
  void Draw(View&) override {}
  void Present() override {}
  Ref<Texture> Read(Ref<RenderTexture> target) override {
    return target ? Texture::Make(target->width, target->height) : Texture::Make(Width(), Height());
  }
};
std::unique_ptr<GraphicsDevice> current;
}  // namespace

GraphicsDevice& GraphicsDevice::Current() {
  if (!current) current = std::make_unique<NullDevice>();
  return *current;
}
void GraphicsDevice::Use(std::unique_ptr<GraphicsDevice> device) { current = std::move(device); }
