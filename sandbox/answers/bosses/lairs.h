#pragma once
#include "tables/boss_areas.h"

namespace sandbox {
class Player;
class SceneObject;

int RuleOfBoss(int config);  // of the event that brings that boss of the lairs; 0: it is none

}  // namespace sandbox
