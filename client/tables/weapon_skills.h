#pragma once
#include "core/config/loader_of.h"

// The skills of a weapon. Rows of the equipment table name the group.
struct WeaponSkillCfg {
  FIELD(int, ID);
  NAMES(std::string, Skill, "skill,");  // separated by ","
  NAMES(std::string, SkillIcon, "picture");
};

class WeaponSkillLoader : public LoaderOf<WeaponSkillCfg, "weapon_skill_cfg"> {
 public:
  Row<WeaponSkillCfg> GetValue(int weapon) const;  // `weapon` is a config ID, here and below
  std::string GetWeaponSkills(int weapon) const;   // "" if it has none
  std::vector<int> GetWeaponSkillList(int weapon) const;  // lasting
};
