#pragma once  // To leave something on the ground: Drop
#include <cstdint>

#include "base/math.h"

namespace sandbox {
class Scene;

// On the ground for a minute, for its owner alone, by his guid; without one, or once he leaves it behind, for everybody.
void Drop(Scene& scene, Vec3 at, int item, int count = 1, int64_t owner = 0);

}  // namespace sandbox
