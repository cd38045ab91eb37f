#pragma once  // To know named weapons, their food and their skills: FantasySkillCfgLoader
#include "core/config/loader_of.h"

struct FantasySkillCfg {
  FIELD(int, ID);
  FIELD(int, MinLevel);
  FIELD(int, MaxLevel);
  FIELD(std::string, UpgradeExp);                  // a formula with "Level"
  NAMES(int64_t, AddProp0, "bonus");
  NAMES(int64_t, AddProp1, "bonus");
  NAMES(int64_t, AddProp2, "bonus");
  FIELD(std::string, UpgradeAddProp);
  SOURCE_NAMES(std::string, ConsumeItem, "thing,");
  SOURCE_NAMES(std::string, OpenItem, "thing,count");
  NAMES(std::string, Photo, "picture");
  NAMES(int, FormulaID, "god_weapons_formula_cfg");
  NAMES(std::string, ModelName, "effect_model");
  NAMES(int, Skill, "skill");                      // the skill of the weapon in use
  NAMES(std::string, LevelSkill, "level,skill;");  // skills and the levels that unlock them: "level,skill;level,skill"
  FIELD(std::vector<int>, consumeItem);
  FIELD(int, itemID);  // the item that unlocks it
  FIELD(int, itemNum);  // how many of that item
  void Init();
  int Need(int level) const;  // the experience for the next level
  std::vector<std::pair<int, int>> LevelSkills() const;  // 0 and 0 for an entry that isn't two numbers
};
class FantasySkillCfgLoader : public LoaderOf<FantasySkillCfg, "god_weapons_attribute_cfg"> {
 public:
  Row<FantasySkillCfg> GetInfoById(int id) const { return GetConfig(id); }
};

struct GodWeaponAttributeFormulaCfg {
  FIELD(int, ID);
  FIELD(int, Level);  // the row is for levels below this one
  SOURCE_FIELD(std::string, UpgradeValue0);
  SOURCE_FIELD(std::string, UpgradeValue1);
  SOURCE_FIELD(std::string, UpgradeValue2);
  FIELD(std::vector<std::string>, UpgradeValue);
  void Init() { UpgradeValue = {UpgradeValue0, UpgradeValue1, UpgradeValue2}; }
};
class GodWeaponAttributeFormulaCfgLoader : public GroupsOf<GodWeaponAttributeFormulaCfg, "god_weapons_formula_cfg"> {
 public:
  int GrowthAt(int formula, int level, size_t property) const;  // 0 beyond the last row

 private:
  void ReadRow(GodWeaponAttributeFormulaCfg& row) override;
};
