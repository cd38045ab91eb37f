/*
 * Loads the plain data assets and gathers the assets that node trees refer to. A NodeTemplate
 * keeps its parsed tree until the first use turns it into a pattern, and a manifest is sorted on
 * loading so that lookups can use a binary search.
 */
#include "platform/assets/kinds.h"

#include <algorithm>

REGISTER(TextAsset);
REGISTER(NodeTemplate);
REGISTER(AssetManifest);

void FindNeeded(const NodeData& node, std::vector<Ref<Asset>>& needed) {
  for (const ComponentData& component : node.Components)
    for (const std::string& value : component.Fields) {
      if (value.find(".bundle|") == value.npos) continue;
      // One field may hold several references, so each part is tested again: of "a.bundle|x; 5"
      // only the first part is fetched.
      for (std::string_view entry : Split(value, ';'))
        if (entry.find(".bundle|") != entry.npos) needed.push_back(ReferenceScope::Get<Asset>(Trim(entry)));
    }
  for (const NodeData& child : node.Children) FindNeeded(child, needed);
}

void NodeTemplate::Load(std::string data) {
  MsgReader in(data);
  Read(in, data_.emplace());
  FindNeeded(*data_, needed_);
}

const Ref<Template>& NodeTemplate::Pattern() {
  if (!pattern_) {
    // If nothing was loaded, the pattern is a single node that bears the asset's name.
    if (!data_) data_ = NodeData{.Name = name};
    pattern_ = New<Template>(*data_);
    data_.reset();
    needed_.clear();
  }
  return pattern_;
}

void AssetManifest::Load(std::string data) {
  MsgReader in(data);
  Read(in, bundles);
  // Find's binary search needs this order. Among equal names the first one listed stays in front,
  // and that is the one Find returns.
  std::ranges::stable_sort(bundles, {}, &Entry::Name);
}

const AssetManifest::Entry* AssetManifest::Find(std::string_view bundle) const {
  auto it = std::ranges::lower_bound(bundles, bundle, {}, [](auto& entry) { return std::string_view(entry.Name); });
  return it != bundles.end() && it->Name == bundle ? &*it : nullptr;
}
const std::vector<std::string>& AssetManifest::Dependencies(std::string_view bundle) const {
  // Static, because the caller gets a reference that must outlive the call.
  static const std::vector<std::string> none;
  const Entry* entry = Find(bundle);
  return entry ? entry->Dependencies : none;
}
