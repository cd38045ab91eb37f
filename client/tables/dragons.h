#pragma once  // To know a dragon and how players get it: FindDragon
// To know the costs and bonuses of a dragon's levels: DragonPropLoader
#include "core/config/loader_of.h"

struct DragonMainCfg {
  NAMES(int, ID, "name_*");
  NAMES(std::string, Photo, "picture");
  NAMES(std::string, ModelName, "figure");
  NAMES(std::string, ControllerName, "movement");
  SOURCE_NAMES(std::string, OpenNeedItem, "thing,count");  // "item,count"
  // another dragon and the level it must have reached: "dragon,level"
  SOURCE_NAMES(std::string, OpenCondition, "dragon_main_cfg,level");
  FIELD(int, MaxLevel);
  SOURCE_NAMES(std::string, BaseProp, "bonus,");
  // Skills and the levels that unlock them: "level,skill;level,skill".
  SOURCE_NAMES(std::string, DeblockingSkill, "level,skill;");
  FIELD(std::string, SkinName);
  FIELD(int, itemId);
  FIELD(int, needNum);
  FIELD(std::vector<int>, openCondition);
  FIELD(std::string, openCondition2);
  FIELD(std::vector<int64_t>, baseProP);
  FIELD(int, strSkillLength);
  FIELD(std::vector<std::vector<int>>, skillList);
  void Init();
};
using DragonMainCfgLoader = LoaderOf<DragonMainCfg, "dragon_main_cfg">;
inline Row<DragonMainCfg> FindDragon(int id) { return ConfigManager::Get<DragonMainCfgLoader>()->GetConfig(id); }

struct DragonPropCfg {  // the step from a level to the next one; the highest level has no row
  NAMES(int, ID, "dragon_main_cfg");
  FIELD(int, Level);
  NAMES(int, UpCapitalType, "currency");
  NAMES(int, NeedLevel, "level");
  FIELD(std::string, UpgradeCapitalValue);  // a formula with "Level"
  SOURCE_NAMES(std::string, UpgradeProp, "bonus,");
  FIELD(std::vector<int64_t>, upgradeProPLong);
  void Init();
  int Cost() const;
};
class DragonPropLoader : public GroupsOf<DragonPropCfg, "dragon_prop_cfg"> {
 public:
  Row<DragonPropCfg> GetConfig(int dragon, int level) const;
};

// Returns the bonuses of a dragon at a level, by property, in the order of the tables.
std::vector<std::pair<int, int>> DragonGains(const DragonMainCfg& dragon, int level);
