/*
 * Chooses the main camera's layers from the set of views now requested. Show and End go to the
 * component on that camera, which is added at first use, and do nothing without a camera.
 */
#include "scenes/main_view.h"

#include <bit>

#include "core/helpers/layer.h"

REGISTER(MainViewLayers);

void MainViewLayers::Show(MainView view) {
  if (auto layers = OfMainCamera()) layers->Set(view, true);
}
void MainViewLayers::End(MainView view) {
  if (auto layers = OfMainCamera()) layers->Set(view, false);
}

Ref<MainViewLayers> MainViewLayers::OfMainCamera() {
  Ref<Camera> camera = Camera::Main();
  return camera ? camera->node->GetOrAdd<MainViewLayers>() : nullptr;
}

void MainViewLayers::OnCreate() {
  camera_ = node->Get<Camera>();
  world_ = camera_->cullingMask & ~Layer::Make({Layer::UI, Layer::HideLayer});
}

void MainViewLayers::Set(MainView view, bool asked) {
  const unsigned bit = 1u << int(view);
  // Bit 0 stays set, so World remains when the other requests end. With Stage requested, the bits
  // are 1 | 4 = 5, whose highest bit is number 2, Stage; ending it leaves 1, World.
  asked_ = (asked ? asked_ | bit : asked_ & ~bit) | 1;
  switch (MainView(std::bit_width(asked_) - 1)) {
    case MainView::World: camera_->cullingMask = Layers(world_); break;
    case MainView::Narrowed:
      camera_->cullingMask = Layers(Layer::Make({Layer::Default, Layer::Terrain, Layer::Player}));
      break;
    case MainView::Stage: {
      const unsigned others = Layer::Make(
          {Layer::NPC, Layer::AirWall, Layer::Player, Layer::Pet, Layer::Weapon, Layer::Mount, Layer::Effect});
      camera_->cullingMask = Layers(Layer::Set(world_ & ~others, Layer::FacadeLayer));
    }
  }
}
