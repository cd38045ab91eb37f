#pragma once  // To give each member of a guild a share of something, on the server: LeaveForGuild; who leaves it: LeavePackets
#include "sandbox/answers/answers.h"

namespace sandbox {

// A red packet from the guild itself, in bound gold, with a share for each member. It names who leads them.
void LeaveForGuild(World& world, int64_t guild, int goldForEach);

// Before somebody leaves his guild: what is left there is for members. His share of what they have earned comes by letter.
void LeavePackets(Player& p);

}  // namespace sandbox
