#pragma once
#include "core/assets/asset_handle.h"
#include "platform/assets/kinds.h"

// A hidden node that gets a copy of a template from a bundle when the bundle has loaded. The last reference deletes the
// node and the copy, and releases the bundle.
class LoadedModel : public Object {
 public:
  LoadedModel(const std::string& name, Ref<Node> parent, const std::string& bundle, const std::string& asset);
  ~LoadedModel() override;

  // Call it every frame until it returns true. Then the copy exists, or can't be loaded.
  bool Load();
  bool HasEnded() const {
    return !template_.IsLoading() && !model;
  }  // true if the copy has deleted itself, or could never be loaded

  const Ref<Node> node;
  Ref<Node> model;  // the copy; none before it has loaded, or if it is missing

 protected:
  virtual void OnLoaded() {}

 private:
  AssetHandle<NodeTemplate> template_;
};
