#pragma once  // To leave something on the ground: Drop; to change what a beast leaves, or know of it: When(ThingsFound, ...), When(ThingsLeft, ...)
#include <cstdint>

#include "base/math.h"
#include "sandbox/world/moments.h"
#include "sandbox/world/prices.h"

namespace sandbox {
class Scene;

// On the ground for a minute, for its owner alone, by his guid; without one, or once he leaves it behind, for
// everybody.
void Drop(Scene& scene, Vec3 at, int item, int count = 1, int64_t owner = 0);

// What whoever has felled it is going to find; it may be nothing. Then it lies there.
inline constinit Moment<Player&, SceneObject&, Amounts&> ThingsFound;
inline constinit Moment<Player&, SceneObject&, const Amounts&> ThingsLeft;

}  // namespace sandbox
