#pragma once
#include "packer/places/level_making.h"

// Plans the small things of a map: a table of their positions, and the models to copy.
void PlanGoods(Packer& packer, const LevelPlan& plan, const Place& place);
