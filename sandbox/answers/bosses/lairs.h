#pragma once
#include "tables/boss_areas.h"

namespace sandbox {
class Player;
class SceneObject;

const char* WhyNothingFor(Player& p, const SceneObject& beast);  // a text; none: he finds what it leaves
bool IsThrownOut(const Player& p);  // in a moment: those who live in that land have had enough of him

constexpr int LairsFunction = 28;

}  // namespace sandbox
