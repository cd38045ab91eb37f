#pragma once
#include "core/opening.h"

struct SeeDeed {
  int deed = 0;
  OPENS("AchievementMainUIPanel", deed);
};

struct TellOfDeed {  // that has just been done
  int deed = 0;
  OPENS("AchievementReachUIPanel", deed);
};
