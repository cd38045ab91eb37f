#pragma once
#include <span>

#include "platform/draw/mesh.h"

// Makes one mesh from several, so that a body and a head are drawn in one go.

struct MeshPiece {
  Ref<Mesh> mesh;
  int part = 0;
  bool sharesBones = false;  // its mesh has the same bones, in the same order, as the piece before it
};

// Returns the pieces one after the other, merged into one part (`merge`) or as one part each.
// The bones are those of the first mesh, then those of the second, and so on. If several parts of one mesh follow each
// other, its bones are there once. The renderer needs the bone nodes of all meshes in that order. Leave out those of
// pieces with `sharesBones`.
Ref<Mesh> CombineMeshes(std::span<const MeshPiece> pieces, bool merge);
