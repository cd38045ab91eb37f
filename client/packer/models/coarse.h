#pragma once
#include "platform/draw/mesh.h"

// Adds coarser versions of a mesh, for when it looks small. Each has about half the triangles of the one before, with
// the same colours. Corners stay where two colours meet.
Ref<Mesh> WithCoarse(Ref<Mesh> mesh);
