#pragma once
#include "core/assets/asset_handle.h"
#include "platform/assets/kinds.h"

// A hidden node that gets a copy of a template from a bundle, once that has loaded. The node, the copy
// and the use of the bundle end with the last reference.
class LoadedModel : public Object {
 public:
  LoadedModel(const std::string& name, Ref<Node> parent, const std::string& bundle, const std::string& asset);
  ~LoadedModel() override;

  // For every frame until it is true: then the copy stands, or there is none to be had.
  bool Load();
  bool HasEnded() const {
    return !template_.IsLoading() && !model;
  }  // the copy has ended itself, or there never was one

  const Ref<Node> node;
  Ref<Node> model;  // the copy; none before, and when it is missing

 protected:
  virtual void OnLoaded() {}

 private:
  AssetHandle<NodeTemplate> template_;
};
