#pragma once
#include "platform/draw/mesh.h"

// Gives a mesh a coarser one for viewers who are far away: corners that lie close together and follow the
// same bone become one, and triangles that have lost a side go.
Ref<Mesh> WithCoarse(Ref<Mesh> mesh);
