/*
 * Loads a skinned mesh by name and binds it to the bones of a figure. Want starts the load, and
 * PutOn, polled every frame, waits for asset_, fits the mesh and then moves the handle to worn_.
 * Until that moment the old skin stays on the figure.
 */
#include "entity/looks/skin.h"

#include <utility>

#include "base/text.h"
#include "core/assets/heavy_job.h"
#include "platform/scene/scene.h"

void Skin::Want(const std::string& name) {
  if (name == name_) return;
  name_ = name;
  hasAskedAgain_ = false;
  Load();
}

void Skin::Load() {
  asset_ = name_.empty() ? AssetHandle<SkinnedMeshData>()
                         : AssetHandle<SkinnedMeshData>("models/skin_" + LowerCase(name_) + ".bundle", "skin_" + name_);
}

bool Skin::PutOn(const Ref<Node>& figure) {
  Ref<Node> drawn = figure->FindChild(renderer_);
  if (name_.empty()) {
    if (!drawn) return false;
    Scene::DestroyNow(drawn);
    worn_ = {};
    return true;
  }
  if (!asset_.Arrives()) return false;
  Ref<SkinnedMeshData> skin = asset_.Get();
  // The exchange grants one retry per name: the first empty result loads again, the second is
  // logged.
  if (!skin && !std::exchange(hasAskedAgain_, true)) {  // a change of scene cancels loading
    Load();
    return false;
  }
  if (!skin) {
    LogError(Format("skin_{0}.bundle == null", {name_}));
    return false;
  }
  HeavyJob job;
  if (!drawn) drawn = Scene::Add(renderer_, figure);
  drawn->layer = figure->layer;
  Bend(*drawn->GetOrAdd<SkinnedRenderer>(), *skin, *figure);
  // Replaces the old skin's handle only now, when the renderer already draws the new mesh.
  worn_ = std::move(asset_);
  return true;
}

// Creates one bone node for each bone of the mesh, even for missing ones, so that the others keep their index.
void Skin::Bend(SkinnedRenderer& renderer, const SkinnedMeshData& skin, Node& figure) const {
  renderer.mesh = skin.mesh;
  renderer.SetMaterials(skin.materials);
  renderer.bones.clear();
  for (const std::string& path : skin.bones) {
    const Ref<Node> exact = figure.Find(path);
    // If "Root/Spine/Head" isn't found, "Head" is searched for anywhere below. Without a slash,
    // npos + 1 wraps to 0 and the whole name is used.
    renderer.bones.push_back(exact ? exact : figure.FindBelow(std::string_view(path).substr(path.rfind('/') + 1)));
    if (!renderer.bones.back()) LogWarning(Format("Can not find bone {0} on {1}", {path, name_}));
  }
}
