#pragma once
#include "platform/scene/node.h"

// A node tree as bundles store it. The packer writes all values as text.
struct ComponentData {
  FIELD(std::string, Class);
  FIELD(bool, Enabled, true);
  FIELD(std::vector<std::string>, Fields);  // name, value, name, value ...
};

struct NodeData {
  FIELD(std::string, Name);
  FIELD(std::string, Tag);
  FIELD(std::string, Layer);  // empty: the parent's layer
  FIELD(bool, Active, true);
  FIELD(std::vector<float>, Position);  // all three numbers, or empty if not set
  FIELD(std::vector<float>, Turn);      // in degrees
  FIELD(std::vector<float>, Scale);
  FIELD(std::vector<ComponentData>, Components);
  FIELD(std::vector<NodeData>, Children);
};

// A node tree outside the scene that is copied into it. Its fields are read from text only once, for any number of
// copies. Errors in the data are logged, and the rest of the tree is still built.
class Template : public Object {
 public:
  explicit Template(const NodeData& data);
  ~Template() override;  // copies stay alive
  Ref<Node> Copy(Ref<Node> parent = nullptr) const;  // returns the copy after its components have started
  const Ref<Node>& Pattern() const { return pattern_; }

  // Only while a pattern is built: ReferenceScope::Get finds the node whose fields are being read by this text. `Above`
  // is the parent of a node.
  static constexpr std::string_view ownNode = "@";
  static Ref<Node> Above(const Ref<Node>& node);
  static void Join(const Ref<Node>& node, const Ref<Node>& parent);

  // Finds assets that fields name as "bundle|asset". The code for bundles sets it.
  using AssetFinder = Ref<Object> (*)(std::string_view bundle, std::string_view asset, ReferenceScope::Fits fits);
  static inline AssetFinder assetFinder = nullptr;

 private:
  Ref<Node> pattern_;
};
