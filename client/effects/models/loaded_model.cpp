/*
 * Makes a hidden node at once and puts the copy of the template below it later, when repeated
 * calls of Load find the bundle there. The copy is active itself, but shows only when its parent
 * node does.
 */
#include "effects/models/loaded_model.h"

#include "core/assets/heavy_job.h"
#include "core/helpers/transform_util.h"

static Ref<Node> Hidden(const std::string& name, Ref<Node> parent) {
  Ref<Node> node = Scene::Add(name, std::move(parent));
  node->SetActive(false);
  return node;
}

LoadedModel::LoadedModel(const std::string& name, Ref<Node> parent, const std::string& bundle, const std::string& asset)
    : node(Hidden(name, std::move(parent))),
      template_(bundle, asset) {}
LoadedModel::~LoadedModel() {
  if (node) Scene::Destroy(node);
}

bool LoadedModel::Load() {
  if (!template_.IsLoading()) return true;
  if (!HeavyJob::CanDo() || !template_.Arrives()) return false;
  // If the node has been deleted meanwhile, nothing is copied, and Load still returns true.
  if (Ref<NodeTemplate> pattern = node ? template_.Get() : nullptr) {
    HeavyJob job;
    model = pattern->Copy(node);
    model->SetActive(true);
    TransformUtil::ResetPRS(model);
    OnLoaded();
  }
  return true;
}
