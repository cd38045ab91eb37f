/*
 * Finds a weapon's skills by way of its equipment row, whose SkillID names the skill group. Each
 * lookup builds on the one before, so an unknown weapon ends as null, "" or an empty list.
 */
#include "tables/weapon_skills.h"

#include "tables/equipment.h"

REGISTER(WeaponSkillLoader);

Row<WeaponSkillCfg> WeaponSkillLoader::GetValue(int weapon) const {
  auto piece = FindPiece(weapon);
  return piece ? GetConfig(piece->SkillID) : nullptr;
}
std::string WeaponSkillLoader::GetWeaponSkills(int weapon) const {
  auto group = GetValue(weapon);
  return group ? group->Skill : "";
}
std::vector<int> WeaponSkillLoader::GetWeaponSkillList(int weapon) const {
  std::vector<int> skills;
  const std::string list = GetWeaponSkills(weapon);
  if (!list.empty())
    for (std::string_view skill : Split(list, ',')) skills.push_back(ParseInt(skill));
  return skills;
}
