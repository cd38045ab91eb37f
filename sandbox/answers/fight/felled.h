#pragma once  // To count what players bring down, alone or with others: When(BroughtDown, ...)
#include "sandbox/world/moments.h"

namespace sandbox {

// For whoever is rewarded for a beast: he has struck it, or is there in the team of somebody who has. With his share of
// it, 1 for somebody alone. Killed knows the last blow only.
inline constinit Moment<Player&, SceneObject&, double> BroughtDown;

}  // namespace sandbox
