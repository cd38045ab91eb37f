/*
 * Gives the camera on its own node shorter drawing distances for smaller building layers, and does
 * nothing without a camera.
 */
#include "play/cameras/main_camera_controller.h"

#include "core/helpers/layer.h"

REGISTER(MainCameraController);

void MainCameraController::ResetCullDistance() {
  Ref<Camera> camera = node->Get<Camera>();
  if (!camera) return;
  auto& distances = camera->layerDistances;
  distances[size_t(Layer::LargeBuild)] = 500;
  distances[size_t(Layer::MiddleBuild)] = 75;
  distances[size_t(Layer::SmallBuild)] = 25;
}
