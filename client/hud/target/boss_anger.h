#pragma once
#include <optional>

// How angry the bosses of the forbidden areas make a player, by their config ids: as the rules of these bosses have it.
// None for others.
std::optional<int> AngerOfBoss(int boss);
