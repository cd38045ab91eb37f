#pragma once  // To light a red point for a player, or put it out: Light(p, 16, true)
#include <string>

namespace sandbox {
class Player;

// One of "red_point_cfg". `parts`, as "3,7", are those of a list that it is about.
void Light(Player& p, int point, bool lit, const std::string& parts = "");

}  // namespace sandbox
