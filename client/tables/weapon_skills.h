#pragma once
#include "core/config/loader_of.h"

// The skills that come with a weapon: a group that rows of the equipment table name.
struct WeaponSkillCfg {
  FIELD(int, ID);
  NAMES(std::string, Skill, "skill,");  // between ","
  NAMES(std::string, SkillIcon, "picture");
};

class WeaponSkillLoader : public LoaderOf<WeaponSkillCfg, "weapon_skill_cfg"> {
 public:
  Row<WeaponSkillCfg> GetValue(int weapon) const;  // all of these by the config id of a weapon
  std::string GetWeaponSkills(int weapon) const;   // "" when it has none
  std::vector<int> GetWeaponSkillList(int weapon) const;  // lasting
};
