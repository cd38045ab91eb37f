/*
 * Finds the UI's root, canvas and camera by their tags on every call, and builds all three nodes
 * first if no node has the root's tag.
 */
#include "ui/panels/ui_system.h"

#include "core/helpers/layer.h"
#include "platform/scene/scene.h"

static Ref<Node> Add(const char* name, const char* tag, const Ref<Node>& above) {
  Ref<Node> node = Scene::Add(name, above);
  node->tag = tag;
  node->layer = Layer::UI;
  return node;
}

static void Make() {
  Ref<Node> root = Add("_UISystem", "UISystem", nullptr);
  root->survivesLevels = true;
  Ref<Camera> camera = Add("Camera", "GuiCamera", root)->Add<Camera>();
  camera->orthographic = true;
  camera->nearClip = -100;
  camera->farClip = 100;
  // Clears only the depth, so the world drawn before stays visible behind the panels.
  camera->clear = CameraClear::Depth;
  camera->cullingMask = Layers(LayerMask(Layer::UI));
  camera->depth = 1000;
  Ref<Canvas> canvas = Add("Canvas", "GuiCanvas", root)->Add<Canvas>();
  canvas->camera = camera;
}

UISystem UISystem::Get() {
  if (!Scene::FindByTag("UISystem")) Make();
  Ref<Node> canvas = Scene::FindByTag("GuiCanvas"), camera = Scene::FindByTag("GuiCamera");
  return {canvas ? canvas->Get<Canvas>() : nullptr, camera ? camera->Get<Camera>() : nullptr};
}
