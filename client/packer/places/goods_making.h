#pragma once
#include "packer/places/level_making.h"

// The small things of a level as a table of goods, and what each of them is a copy of.
void PlanGoods(Packer& packer, const LevelPlan& plan, const Place& place);
