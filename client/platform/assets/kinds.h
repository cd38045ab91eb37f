#pragma once
#include <optional>

#include "platform/assets/asset.h"
#include "platform/scene/template.h"

// The kinds of assets that are no pictures, shapes or sounds.

// Any bytes: a table, a document, a script.
class TextAsset : public Asset {
 public:
  std::string text;
  void Load(std::string_view data) override { text = data; }
};

// Loads what the fields of a tree name as "bundle|asset", so that building it later takes little time.
void FindNeeded(const NodeData& node, std::vector<Ref<Asset>>& needed);

// A tree of nodes to be copied into the scene: a panel, a model, an effect.
class NodeTemplate : public Asset {
 public:
  Ref<Node> Copy(Ref<Node> parent = nullptr) { return Pattern()->Copy(std::move(parent)); }
  const Ref<Template>& Pattern();  // built when it is first asked for, on the main thread
  void Load(std::string_view data) override;  // a NodeData

 private:
  std::optional<NodeData> data_;
  std::vector<Ref<Asset>> needed_;  // until the pattern holds them
  Ref<Template> pattern_;
};

// Which bundles there are, and which others each needs to be open before it.
class AssetManifest : public Asset {
 public:
  struct Entry {
    FIELD(std::string, Name);
    FIELD(std::vector<std::string>, Dependencies);  // the direct ones, in their order
  };
  std::vector<Entry> bundles;  // by name
  const std::vector<std::string>& Dependencies(std::string_view bundle) const;
  bool Has(std::string_view bundle) const { return Find(bundle) != nullptr; }
  void Load(std::string_view data) override;  // a list of Entry

 private:
  const Entry* Find(std::string_view bundle) const;
};
