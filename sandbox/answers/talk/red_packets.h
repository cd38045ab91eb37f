#pragma once  // To give each member of a guild a share of something: LeaveForGuild
// To settle red packets when a player leaves the guild: LeavePackets
#include "sandbox/answers/answers.h"

namespace sandbox {

// Makes a red packet from the guild itself, in bound gold, with a share for each member. It bears the leader's name.
void LeaveForGuild(World& world, int64_t guild, int goldForEach);

// Call it before the player leaves. Packets are for members only. Unopened shares from the guild itself come by letter.
void LeavePackets(Player& p);

}  // namespace sandbox
