#pragma once  // To give each member of a guild a share of something, on the server: LeaveForGuild
#include "sandbox/answers/answers.h"

namespace sandbox {

// A red packet from the guild itself, in bound gold, with a share for each member. It names who leads them.
void LeaveForGuild(World& world, int64_t guild, int goldForEach);

}  // namespace sandbox
