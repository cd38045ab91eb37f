#pragma once
#include "packer/models/gltf.h"
#include "platform/scene/template.h"

// Helps makers to write trees of nodes for bundles.

// {"mesh", "models/mdl_a.bundle|a", "castsShadow", "0"}: a component's fields with their values.
ComponentData MakeComponent(std::string className, std::vector<std::string> fields = {});
NodeData MakeNode(std::string name, BonePlace place = {});

// What the file has at the top, with all below it. Meshes are left out.
std::vector<NodeData> NodesOf(const Gltf& gltf);
NodeData* FindNode(std::vector<NodeData>& nodes, std::string_view name);  // anywhere; none when there is none

void AddTemplate(NewBundle& bundle, const std::string& name, const NodeData& tree);
template <class Record>
std::string Packed(const Record& record) {
  MsgWriter out;
  Write(out, record);
  return out.data;
}
