#pragma once  // To leave an item on the ground: Drop
// To change what a monster drops, or to know of it: When(Plunders, ...), When(ThingsFound, ...), When(ThingsLeft, ...)
#include <cstdint>
#include <vector>

#include "base/math.h"
#include "sandbox/world/moments.h"
#include "sandbox/world/prices.h"

namespace sandbox {
class Scene;

// Puts an item on the ground for a minute. Only the player with the guid `owner` can take it. Everybody can if there is
// no owner, or once the owner has given it up.
void Drop(Scene& scene, Vec3 at, int item, int count = 1, int64_t owner = 0);
// Removes the player's items from the ground and returns them, so that the caller can give them.
Amounts TakeUp(Player& p, Scene& scene);

// Drops a monster's items for the first of these players for whom it has any. In team events, each player gets items.
void LeaveThings(SceneObject& beast, const std::vector<Ref<Player>>& felledBy);
// Set the flag if a player never gets anything from this monster.
inline constinit Moment<Player&, SceneObject&, bool&> HasNothingFor;
// The player who gets what the monster drops.
inline constinit Moment<Player&, SceneObject&> Plunders;
// The items that the player is going to find, perhaps none. Change them in ThingsFound; in ThingsLeft they lie there.
inline constinit Moment<Player&, SceneObject&, Amounts&> ThingsFound;
inline constinit Moment<Player&, SceneObject&, const Amounts&> ThingsLeft;

}  // namespace sandbox
