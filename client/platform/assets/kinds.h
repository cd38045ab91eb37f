#pragma once
#include <optional>

#include "platform/assets/asset.h"
#include "platform/scene/template.h"

// Asset classes for everything but pictures, shapes and sounds.

// Any bytes: a table, a document, a script.
class TextAsset : public Asset {
 public:
  std::string text;
  void Load(std::string data) override { text = std::move(data); }
};

// Loads the assets that the fields of a node tree name as "bundle|asset", so that building the tree later is quick.
void FindNeeded(const NodeData& node, std::vector<Ref<Asset>>& needed);

// A tree of nodes to be copied into the scene: a panel, a model, an effect.
class NodeTemplate : public Asset {
 public:
  Ref<Node> Copy(Ref<Node> parent = nullptr) { return Pattern()->Copy(std::move(parent)); }
  const Ref<Template>& Pattern();  // built on first use, on the main thread
  void Load(std::string data) override;  // `data` is a NodeData

 private:
  std::optional<NodeData> data_;
  std::vector<Ref<Asset>> needed_;  // kept until the pattern holds them
  Ref<Template> pattern_;
};

// Lists all bundles, and for each the bundles that must be open before it.
class AssetManifest : public Asset {
 public:
  struct Entry {
    FIELD(std::string, Name);
    FIELD(std::vector<std::string>, Dependencies);  // only direct ones, in the order to open them
  };
  std::vector<Entry> bundles;  // by name
  const std::vector<std::string>& Dependencies(std::string_view bundle) const;
  bool Has(std::string_view bundle) const { return Find(bundle) != nullptr; }
  void Load(std::string data) override;  // `data` is a list of Entry

 private:
  const Entry* Find(std::string_view bundle) const;
};
