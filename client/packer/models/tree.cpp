#include "packer/models/tree.h"

ComponentData MakeComponent(std::string className, std::vector<std::string> fields) {
  return {.Class = std::move(className), .Fields = std::move(fields)};
}

NodeData MakeNode(std::string name, BonePlace place) {
  NodeData node{.Name = std::move(name)};
  auto numbers = [](Vec3 v) { return std::vector<float>{v.x, v.y, v.z}; };
  if (place.position != Vec3(0)) node.Position = numbers(place.position);
  if (place.rotation != Quat(1, 0, 0, 0)) node.Turn = numbers(ToEuler(place.rotation));
  if (place.scale != Vec3(1)) node.Scale = numbers(place.scale);
  return node;
}

static std::vector<NodeData> Below(const Gltf& gltf, int parent) {
  std::vector<NodeData> made;
  for (size_t i = 0; i < gltf.nodes.size(); ++i) {
    const Gltf::Node& node = gltf.nodes[i];
    if (node.parent != parent || node.mesh >= 0) continue;
    made.push_back(MakeNode(node.name, node.place));
    made.back().Children = Below(gltf, int(i));
  }
  return made;
}
std::vector<NodeData> NodesOf(const Gltf& gltf) { return Below(gltf, -1); }

NodeData* FindNode(std::vector<NodeData>& nodes, std::string_view name) {
  for (NodeData& node : nodes) {
    if (node.Name == name) return &node;
    if (NodeData* found = FindNode(node.Children, name)) return found;
  }
  return nullptr;
}

void AddTemplate(NewBundle& bundle, const std::string& name, const NodeData& tree) {
  bundle.Add(name, "NodeTemplate", Packed(tree));
}
