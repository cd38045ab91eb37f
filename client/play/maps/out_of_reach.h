#pragma once  // To lead the player up to a great beast, but not into its jaws: OutOfReachOfBosses
#include "base/math.h"

// `goal`, or where the way from `from` still ends before a boss that lives there notices him.
Vec3 OutOfReachOfBosses(Vec3 from, Vec3 goal);
