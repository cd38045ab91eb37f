#pragma once
#include <string_view>

namespace sandbox {
class Player;
class SceneObject;

// Passives: bonuses for players who know several fighting styles. They count while they are in use.

// Adds the methods whose styles the player knows, and those of the profession's stages.
void FindMethods(Player& player);

// Returns the sum of one bonus of all methods in use, as in "skill_update_cfg": 0.05 is 5%. "Rest" shortens cooldowns,
// "Harm" reduces damage taken, "Fatal" gives more critical hits. Returns 0 for monsters.
double FromMethods(SceneObject& who, std::string_view gain);

}  // namespace sandbox
