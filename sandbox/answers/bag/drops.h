#pragma once  // To leave something on the ground: Drop; to change what a beast leaves, or know of it: When(Plunders, ...), When(ThingsFound, ...), When(ThingsLeft, ...)
#include <cstdint>
#include <vector>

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

// What a beast leaves, for the first of those who have felled it whom it has anything for; in the event of a team for
// each of them.
void LeaveThings(SceneObject& beast, const std::vector<Ref<Player>>& felledBy);
// Whether it has nothing for him, however he fells it. Whoever knows a reason says so.
inline constinit Moment<Player&, SceneObject&, bool&> HasNothingFor;
// Who finds what it leaves.
inline constinit Moment<Player&, SceneObject&> Plunders;
// What he is going to find; it may be nothing. Then it lies there.
inline constinit Moment<Player&, SceneObject&, Amounts&> ThingsFound;
inline constinit Moment<Player&, SceneObject&, const Amounts&> ThingsLeft;

}  // namespace sandbox
