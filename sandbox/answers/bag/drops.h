#pragma once  // To leave something on the ground: Drop; to change what a beast leaves, or know of it: When(Plunders, ...), When(ThingsFound, ...), When(ThingsLeft, ...)
#include <cstdint>

#include "base/math.h"
#include "sandbox/world/moments.h"
#include "sandbox/world/prices.h"

namespace sandbox {
class Scene;

// On the ground for a minute, for its owner alone, by his guid; without one, or once he leaves it behind, for
// everybody.
void Drop(Scene& scene, Vec3 at, int item, int count = 1, int64_t owner = 0);
// What is his and lies there: it is gone from the ground, and whoever asks gives it to him.
Amounts TakeUp(Player& p, Scene& scene);

// Who finds what a beast leaves: whoever has felled it; in the event of a team everybody who took part, for himself.
inline constinit Moment<Player&, SceneObject&> Plunders;
// What he is going to find; it may be nothing. Then it lies there.
inline constinit Moment<Player&, SceneObject&, Amounts&> ThingsFound;
inline constinit Moment<Player&, SceneObject&, const Amounts&> ThingsLeft;

}  // namespace sandbox
