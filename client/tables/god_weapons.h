#pragma once  // To know weapons with names, what they eat and learn: FantasySkillCfgLoader
#include "core/config/loader_of.h"

struct FantasySkillCfg {
  FIELD(int, ID);
  FIELD(int, MinLevel);
  FIELD(int, MaxLevel);
  FIELD(std::string, UpgradeExp);     // a formula with "Level"
  FIELD(int64_t, AddProp0);
  FIELD(int64_t, AddProp1);
  FIELD(int64_t, AddProp2);
  FIELD(std::string, UpgradeAddProp);
  SOURCE_FIELD(std::string, ConsumeItem);
  SOURCE_FIELD(std::string, OpenItem);
  FIELD(std::string, Photo);
  FIELD(int, FormulaID);
  FIELD(std::string, ModelName);
  FIELD(int, Skill);                  // that helps while it is in use
  FIELD(std::string, LevelSkill);     // "level,skill;level,skill"
  FIELD(std::vector<int>, consumeItem);
  FIELD(int, itemID);                 // what wakes it,
  FIELD(int, itemNum);                // and how many of that
  void Init();
  int Need(int level) const;          // for the next level
  std::vector<std::pair<int, int>> LevelSkills() const;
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
