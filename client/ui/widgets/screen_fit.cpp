/*
 * Compares the screen's aspect ratio with a designed one and adapts the canvas or camera on the
 * same node, once, in the first frame.
 */
#include "ui/widgets/screen_fit.h"

#include "platform/draw/camera.h"

REGISTER(CanvasMatchByHW);
REGISTER(CamerafieldOfView);
REGISTER(UICameraScale);

static float ScreenAspect() { return float(GraphicsDevice::Current().Width()) / GraphicsDevice::Current().Height(); }

void CanvasMatchByHW::OnFirstFrame() {
  if (Ref<Canvas> canvas = node->Get<Canvas>()) canvas->match = ScreenAspect() >= 1.7777778f;
}
void CamerafieldOfView::OnFirstFrame() {
  const float narrower = ScreenAspect() / (designWidth / designHeight);
  // A 4:3 screen against 1920 by 1080 gives 0.75, so the angle grows by a factor of 1.25.
  if (Ref<Camera> camera = node->Get<Camera>(); camera && narrower < 1) camera->fieldOfView *= 2 - narrower;
}
void UICameraScale::OnFirstFrame() {
  const float narrower = ScreenAspect() / (designWidth / designHeight);
  if (Ref<Camera> camera = node->Get<Camera>(); camera && narrower < 1) camera->orthographicSize *= narrower;
}
