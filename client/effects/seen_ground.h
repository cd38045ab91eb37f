#pragma once  // To know what is seen from above where grounds lie above one another: SeenFromAbove
#include <vector>

#include "base/math.h"

// Grounds are triangles, three corners each; z is how high they lie, in metres. Their part from -0.5 to 0.5 in x and y
// comes back in pieces without dents. Where one lies closely above another, as a platform or water does, only that one
// does; below a bridge there is room for somebody, so both do.
std::vector<std::vector<Vec3>> SeenFromAbove(const std::vector<std::vector<Vec3>>& grounds);
