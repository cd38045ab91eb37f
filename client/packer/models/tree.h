#pragma once
#include "packer/models/gltf.h"
#include "platform/scene/template.h"

// Functions for makers that write trees of nodes.

// Returns a component. `fields` are names and values: {"mesh", "models/mdl_a.bundle|a", "castsShadow", "0"}.
ComponentData MakeComponent(std::string className, std::vector<std::string> fields = {});
NodeData MakeNode(std::string name, BonePlace place = {});

// Returns the top nodes of the file with all nodes below, without meshes.
std::vector<NodeData> NodesOf(const Gltf& gltf);
// Searches all levels; returns none if there is none.
NodeData* FindNode(std::vector<NodeData>& nodes, std::string_view name);

void AddTemplate(NewBundle& bundle, const std::string& name, const NodeData& tree);
template <class Record>
std::string Packed(const Record& record) {
  MsgWriter out;
  Write(out, record);
  return out.data;
}
