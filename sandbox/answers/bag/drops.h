#pragma once  // To leave something on the ground: Drop; to know what a beast has left to whom: When(ThingsLeft, ...)
#include <cstdint>

#include "base/math.h"
#include "sandbox/world/moments.h"
#include "sandbox/world/prices.h"

namespace sandbox {
class Scene;

// On the ground for a minute, for its owner alone, by his guid; without one, or once he leaves it behind, for everybody.
void Drop(Scene& scene, Vec3 at, int item, int count = 1, int64_t owner = 0);

// To whoever has felled it; it may be nothing.
inline constinit Moment<Player&, SceneObject&, const Amounts&> ThingsLeft;

}  // namespace sandbox
