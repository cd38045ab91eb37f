#include "ui/panels/side_insets.h"

#include "platform/draw/device.h"
#include "platform/widgets/canvas.h"
#include "platform/widgets/safe_area.h"
#include "ui/panels/panel_manager.h"

REGISTER(IPhoneXBg);

bool PanelManager::IsIphoneX() {
  return GraphicsDevice::Current().Width() == 2436 && GraphicsDevice::Current().Height() == 1125;
}

Vec2 SideInsets() {
  if (PanelManager::IsIphoneX()) return {109, 109};
  const Vec4 pixels = SafeArea::Insets();
  const Ref<Canvas> canvas = PanelManager::uiCanvas();
  return canvas ? Vec2(pixels.x, pixels.z) / canvas->PixelsPerUnit() : Vec2(0);
}

void IPhoneXBg::OnFirstFrame() {
  const Vec2 insets = SideInsets();
  if (Rect* rect = node->GetRect()) rect->SetOffsets({-insets.x, 0}, {insets.y, 0});
}
