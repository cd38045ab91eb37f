#pragma once
#include "platform/scene/node.h"

// What a bundle holds of a tree of nodes: everything as text, as the packer wrote it.
struct ComponentData {
  FIELD(std::string, Class);
  FIELD(bool, Enabled, true);
  FIELD(std::vector<std::string>, Fields);  // name, value, name, value ...
};

struct NodeData {
  FIELD(std::string, Name);
  FIELD(std::string, Tag);
  FIELD(std::string, Layer);  // empty: that of the node above
  FIELD(bool, Active, true);
  FIELD(std::vector<float>, Position);  // all three: empty when not set
  FIELD(std::vector<float>, Turn);      // degrees
  FIELD(std::vector<float>, Scale);
  FIELD(std::vector<ComponentData>, Components);
  FIELD(std::vector<NodeData>, Children);
};

// A tree of nodes that stays outside the scene and is copied into it: each field is read once,
// however many copies follow. Mistakes in the data are logged; the rest of the tree stands.
class Template : public Object {
 public:
  explicit Template(const NodeData& data);
  ~Template() override;  // copies live on
  Ref<Node> Copy(Ref<Node> parent = nullptr) const;  // alive, once all of it stands
  const Ref<Node>& Pattern() const { return pattern_; }

  // While a pattern is built: the node whose fields are being read, and the one above a node.
  static Ref<Node> NodeBeingRead();
  static Ref<Node> Above(const Ref<Node>& node);
  static void Join(const Ref<Node>& node, const Ref<Node>& parent);

  // Finds what a field names as "bundle|asset"; set by the room that knows bundles.
  using AssetFinder = Ref<Object> (*)(std::string_view bundle, std::string_view asset, ReferenceScope::Fits fits);
  static inline AssetFinder assetFinder = nullptr;

 private:
  Ref<Node> pattern_;
};
