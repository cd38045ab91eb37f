#pragma once  // To know weapons with names, what they eat and learn: FantasySkillCfgLoader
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
  NAMES(int, Skill, "skill");                      // that helps while it is in use
  NAMES(std::string, LevelSkill, "level,skill;");  // "level,skill;level,skill"
  FIELD(std::vector<int>, consumeItem);
  FIELD(int, itemID);                              // what wakes it,
  FIELD(int, itemNum);                             // and how many of that
  void Init();
  int Need(int level) const;          // for the next level
  std::vector<std::pair<int, int>> LevelSkills() const;  // 0 and 0 for an entry that isn't two numbers
};
class FantasySkillCfgLoader : public LoaderOf<FantasySkillCfg, "god_weapons_attribute_cfg"> {
 public:
  Row<FantasySkillCfg> GetInfoById(int id) const { return GetConfig(id); }
};

struct GodWeaponAttributeFormulaCfg {
  FIELD(int, ID);
  FIELD(int, Level);                  // it serves the levels below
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
