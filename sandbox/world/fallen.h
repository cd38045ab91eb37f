#pragma once  // To end something with somebody's fall: When(HasFallen, ...)
#include "sandbox/world/moments.h"

namespace sandbox {

// The same as Killed, once all that goes with it is done: what he leaves lies there, and whoever has felled him has
// learned from it.
inline constinit Moment<SceneObject&, SceneObject*> HasFallen;

}  // namespace sandbox
