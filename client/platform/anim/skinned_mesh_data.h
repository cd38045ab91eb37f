#pragma once
#include "platform/draw/material.h"
#include "platform/draw/mesh.h"

// A part of a figure's skin, such as a body or a head, to be hung on a skeleton at run time. It
// fits every skeleton that has its bones.
class SkinnedMeshData : public Asset {
 public:
  std::vector<std::string> bones;  // their paths below the figure's node, in the order of the mesh's bind poses
  std::vector<Ref<Material>> materials;  // one for each part of the mesh
  Ref<Mesh> mesh;
  // Nodes that code will look for. Here every bone is a node at all times, so they are always there.
  std::vector<std::string> extraTransformNames;

  void Load(std::string_view data) override;
};

// What a bundle holds of it.
struct SkinData {
  FIELD(std::vector<std::string>, bones);
  FIELD(std::vector<std::string>, materials);  // references
  FIELD(std::string, mesh);
  FIELD(std::vector<std::string>, extraTransformNames);
};
