/*
 * Tilts the camera about its own horizontal axis after a reset, so frames don't add up.
 */
#include "login/stage/stage_view.h"

REGISTER(StageView);

void StageView::OnLateUpdate() {
  Ref<Camera> camera = node->Get<Camera>();
  if (!camera) return;
  camera->ResetWorldToCamera();
  camera->SetWorldToCamera(glm::rotate(Mat4(1), glm::radians(lift), Vec3(1, 0, 0)) * camera->WorldToCamera());
}
