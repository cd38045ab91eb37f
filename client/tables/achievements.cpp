#include "tables/achievements.h"

REGISTER(AchievementMainCfgLoader);
