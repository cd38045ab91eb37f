#pragma once
#include "platform/draw/mesh.h"

// The same mesh with fewer corners. Where every triangle has one colour and faces one way, a corner need not be
// there anew for each of its triangles: the last corner of each triangle holds how all of it looks, and shaders
// take it from there (Mesh::hasFacets). None for meshes of other kinds.
Ref<Mesh> ShareCorners(const Mesh& mesh);
