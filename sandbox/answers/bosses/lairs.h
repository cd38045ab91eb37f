#pragma once
#include "tables/boss_areas.h"

namespace sandbox {
class Player;
class SceneObject;

// Key of the text that says why; none if the player gets what it drops.
const char* WhyNothingFor(Player& p, const SceneObject& beast);
bool IsThrownOut(const Player& p);  // true shortly before the area sends the player out

constexpr int LairsFunction = 28;

}  // namespace sandbox
