#pragma once
#include "platform/draw/material.h"
#include "platform/draw/mesh.h"

// A part of a figure's skin, such as a body or a head. Code attaches it to a skeleton at run time; it fits every
// skeleton that has its bones.
class SkinnedMeshData : public Asset {
 public:
  std::vector<std::string> bones;  // their paths below the figure's node, in the order of the mesh's bind poses
  std::vector<Ref<Material>> materials;  // one for each part of the mesh
  Ref<Mesh> mesh;
  // Nodes that code looks for by name. They always exist, because here every bone is a node.
  std::vector<std::string> extraTransformNames;

  void Load(std::string data) override;
};

// The same as bundles store it.
struct SkinData {
  FIELD(std::vector<std::string>, bones);
  FIELD(std::vector<std::string>, materials);  // references
  FIELD(std::string, mesh);
  FIELD(std::vector<std::string>, extraTransformNames);
};
