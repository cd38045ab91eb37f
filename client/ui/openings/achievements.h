#pragma once
#include "core/opening.h"

struct SeeDeed {
  int deed = 0;
  OPENS("AchievementMainUIPanel", deed);
};

struct TellOfDeed {  // the player has just completed it
  int deed = 0;
  OPENS("AchievementReachUIPanel", deed);
};
