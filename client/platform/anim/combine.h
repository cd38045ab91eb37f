#pragma once
#include <span>

#include "platform/draw/mesh.h"

// Making one mesh out of several: a body and a head are then drawn at once.

struct MeshPiece {
  Ref<Mesh> mesh;
  int part = 0;
  bool sharesBones = false;  // its mesh has the same bones, in the same order, as the piece before it
};

// The pieces one after the other, merged into a single part or each a part of its own. The bones
// of the new mesh are those of the first mesh, then those of the second and so on, in full: a
// mesh of which several parts come in a row brings its bones once. So its renderer takes the bone
// nodes of all meshes in that order, without those that share the bones of the one before.
Ref<Mesh> CombineMeshes(std::span<const MeshPiece> pieces, bool merge);
