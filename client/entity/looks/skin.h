#pragma once
#include "core/assets/asset_handle.h"
#include "platform/anim/skinned_mesh_data.h"
#include "platform/draw/renderer.h"

// A skin on the bones of a figure: the body or the head of somebody put together at run time, or another
// look of a beast. All who wear it share its mesh.
class Skin {
 public:
  explicit Skin(std::string renderer) : renderer_(std::move(renderer)) {}

  // Loads "models/skin_NAME.bundle" and puts it on once it has come. A missing one is logged, and what
  // was worn before stays. An empty name takes it off.
  void Want(const std::string& name);
  const std::string& Name() const { return name_; }
  bool IsLoading() const { return asset_.IsLoading(); }
  bool PutOn(const Ref<Node>& figure);  // for every frame; true once the figure has changed

 private:
  void Load();
  void Bend(SkinnedRenderer& renderer, const SkinnedMeshData& skin, Node& figure) const;
  const std::string renderer_;  // the node below the figure that draws it
  std::string name_;
  bool hasAskedAgain_ = false;  // for that one
  AssetHandle<SkinnedMeshData> asset_, worn_;  // the bundle stays open while it is worn
};
