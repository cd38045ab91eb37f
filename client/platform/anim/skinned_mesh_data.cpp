/*
 * Reads a skin part and looks up its mesh and materials by reference, keeping the materials in
 * their stored order.
 */
#include "platform/anim/skinned_mesh_data.h"

REGISTER(SkinnedMeshData);

void SkinnedMeshData::Load(std::string data) {
  MsgReader in(data);
  SkinData read;
  Read(in, read);
  bones = std::move(read.bones);
  extraTransformNames = std::move(read.extraTransformNames);
  mesh = ReferenceScope::Get<Mesh>(read.mesh);
  for (const std::string& material : read.materials) materials.push_back(ReferenceScope::Get<Material>(material));
}
