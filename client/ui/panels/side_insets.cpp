/*
 * Measures how far a notch keeps panels from the sides, and stretches backgrounds back out by the
 * same distance.
 */
#include "ui/panels/side_insets.h"

#include "platform/draw/device.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/safe_area.h"
#include "ui/panels/panel_manager.h"

REGISTER(IPhoneXBg);

bool PanelManager::IsIphoneX() {
  constexpr int width = 2436, height = 1125;
  const GraphicsDevice& device = GraphicsDevice::Current();
  // The game may draw at a lower resolution than the device.
  const int drawn = device.maxWidth > 0 ? std::min(width, device.maxWidth) : width;
  // The height shrinks with the width and is rounded down: if maxWidth is 1218, it must be 1125 *
  // 1218 / 2436 = 562.
  return device.Width() == drawn && device.Height() == height * drawn / width;
}

Vec2 SideInsets() {
  if (PanelManager::IsIphoneX()) return {109, 109};
  const Vec4 pixels = SafeArea::Insets();
  const Ref<Canvas> canvas = PanelManager::uiCanvas();
  // Without a canvas there is no scale, so the insets count as 0.
  return canvas ? Vec2(pixels.x, pixels.z) / canvas->PixelsPerUnit() : Vec2(0);
}

void IPhoneXBg::OnFirstFrame() {
  const Vec2 insets = SideInsets();
  if (insets == Vec2(0)) return;  // keep the place from the sheet
  if (Rect* rect = node->GetRect()) rect->SetOffsets({left ? -insets.x : 0, 0}, {insets.y, 0});
}
