#pragma once
#include "core/config/loader_of.h"
#include "tables/items.h"

// What a player may achieve once.
struct AchievementMainCfg {
  FIELD(int, ID);
  FIELD(int, LargeClass);  // its tab; 8: nobody is told
  FIELD(int, smallClass);
  FIELD(int, subclass);
  FIELD(int, AddPoint);
  FIELD(int, ConditionType);
  FIELD(std::string, ConditionArgs);
  FIELD(std::string, title);
  FIELD(std::string, content);
  FIELD(std::string, AwardItemList);
  FIELD(std::string, OccupationAwardItemList);
  FIELD(std::vector<DropItem>, AwardItems);
  FIELD(std::vector<DropItem>, OccupationsItems);
};
using AchievementMainCfgLoader = LoaderOf<AchievementMainCfg, "achievement_main_cfg">;
