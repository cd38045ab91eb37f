#pragma once  // To know which parts of overlapping grounds are visible from above: SeenFromAbove
#include <vector>

#include "base/math.h"

// Returns the visible parts of `grounds` from -0.5 to 0.5 in x and y, as convex pieces. Grounds are triangles with
// three corners each; z is the height in metres. If one lies closely above another, such as a platform or water, it
// hides the lower one. If there is room for a player in between, as below a bridge, both are returned.
std::vector<std::vector<Vec3>> SeenFromAbove(const std::vector<std::vector<Vec3>>& grounds);
