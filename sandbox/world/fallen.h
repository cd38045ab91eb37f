#pragma once  // To act when a player or monster has been defeated: When(HasFallen, ...)
#include "sandbox/world/moments.h"

namespace sandbox {

// Follows Killed, once everything else is done: the loot lies there, and the winner has the experience.
inline constinit Moment<SceneObject&, SceneObject*> HasFallen;

}  // namespace sandbox
