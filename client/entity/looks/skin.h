#pragma once
#include "core/assets/asset_handle.h"
#include "platform/anim/skinned_mesh_data.h"
#include "platform/draw/renderer.h"

// A skin on the bones of a model: the body or head of a character that is put together at run time, or another look of
// an animal. All entities with the same skin share its mesh.
class Skin {
 public:
  explicit Skin(std::string renderer) : renderer_(std::move(renderer)) {}

  // Loads "models/skin_NAME.bundle" and shows it when it is ready. If it is missing, logs that and keeps the old skin.
  // An empty name removes the skin.
  void Want(const std::string& name);
  const std::string& Name() const { return name_; }
  bool IsLoading() const { return asset_.IsLoading(); }
  bool PutOn(const Ref<Node>& figure);  // call it every frame; returns true when the model has changed

 private:
  void Load();
  void Bend(SkinnedRenderer& renderer, const SkinnedMeshData& skin, Node& figure) const;
  const std::string renderer_;  // the name of the node that draws the skin
  std::string name_;
  bool hasAskedAgain_ = false;  // whether `name_` has been loaded a second time
  AssetHandle<SkinnedMeshData> asset_, worn_;  // the bundle stays loaded while the skin is worn
};
