#pragma once
#include "platform/draw/mesh.h"

// Gives a mesh coarser ones for when it looks small, each with about half the triangles of the one before. They
// keep their colours, and corners stay where two colours meet.
Ref<Mesh> WithCoarse(Ref<Mesh> mesh);
