#pragma once
#include "platform/draw/mesh.h"

// Returns the same mesh with fewer corners, or none if a triangle has several colours or normals. Triangles then share
// their corners. The last corner of each triangle holds the colour and normal of the whole triangle, and shaders read
// them there (Mesh::hasFacets).
Ref<Mesh> ShareCorners(const Mesh& mesh);
