#pragma once
#include "core/config/loader_of.h"

// How pets, allies and wings grow. All use the same tables. The rows of their models are in tables/companions.h.

// A level of a model, found by the model's ActiveID.
struct CommonGrowthUpgradeCfg {
  FIELD(int, ID);
  FIELD(int, UpgradeType);                  // 1: not unlocked yet; 2 and more: unlocked
  FIELD(int, Level);
  FIELD(int, UpgradeExp);
  NAMES(int, ConsumeID, "common_consume");  // the cost of a step
  NAMES(int, PropID, "common_growth_pop_cfg");
  FIELD(int, JieNum);                       // the rank
  FIELD(int, StarNum);                      // the stars within the rank
  FIELD(int, MaxCount);
  FIELD(int, MaxLevel);                     // 1: the highest level
  FIELD(int, Skill);                        // not 0: unlocks the next skill
};
class CommonGrowthUpgradeCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override {
    ReadPlain<CommonGrowthUpgradeCfg>("common_growth_upgrade_cfg", {this, &CommonGrowthUpgradeCfgLoader::ReadRow});
  }
  Row<CommonGrowthUpgradeCfg> GetConfig(int growth, int level) const;  // an empty row if there is none
  int MaxCount(int growth) const;  // the number of levels
  using Rows = std::vector<Row<CommonGrowthUpgradeCfg>>;
  Row<Rows> GetUnLockSkill(int growth) const { return opening_.Find(growth); }  // the levels that unlock a skill

 private:
  void ReadRow(CommonGrowthUpgradeCfg& row);
  TableOf<std::pair<int, int>, CommonGrowthUpgradeCfg> rows_;  // the first row with a growth ID and level is kept
  TableOf<int, int> counts_;
  TableOf<int, Rows> opening_;
};

struct CommonGrowthPropCfg {  // the bonuses of a level
  FIELD(int, ID);
  FIELD(std::string, Name);
  FIELD(std::string, Script);
  FIELD(std::string, ModelName);
  FIELD(std::string, Controller);
  FIELD(float, MoveSpeed);
  FIELD(int, AttackID);
  FIELD(int, REC_combo_skill_rec);
  FIELD(std::string, GrowPrcent);
  SOURCE_NAMES(std::string, Prop, "bonus,");
  FIELD(std::vector<std::string>, propArray);    // packed properties
  FIELD(std::vector<std::string>, prcentArray);  // how much a level adds to each property, in percent

  void Init();
};
using CommonGrowthPropCfgLoader = LoaderOf<CommonGrowthPropCfg, "common_growth_pop_cfg", &CommonGrowthPropCfg::ID,
    TableFormat::MessagePack, Repeated::EndsTable>;

struct CommonGrowthLevelCfg {  // the levels of allies
  FIELD(int, UpLevelID);
  FIELD(int, Level);
  FIELD(std::string, UpgradeExp);  // a formula with "BeautyUpLevel"
  FIELD(int, Prop1);
  FIELD(std::string, UpProp1);
};
class CommonGrowthLevelCfgLoader
    : public GroupsOf<CommonGrowthLevelCfg, "common_growth_level_cfg", &CommonGrowthLevelCfg::UpLevelID> {
 public:
  Row<CommonGrowthLevelCfg> GetConfig(int upLevel, int level) const;  // the row of `level`, or the next higher one

 private:
  void ReadRow(CommonGrowthLevelCfg& row) override;
};

struct CommonGrowthSkillCfg {  // the levels of a companion's skill
  FIELD(int, ID);
  NAMES(int, SkillID, "skill");                        // 0 in the first row
  FIELD(std::string, Name);
  FIELD(int, NeedRank);
  NAMES(int, NeedPet, "common_mode_cfg");
  NAMES(int, NextSkillID, "skill");
  SOURCE_NAMES(std::string, ActiveID, "thing,count");  // "item,count"
  FIELD(bool, HasItem);
  NAMES(int, ItemID, "thing");
  FIELD(int, ItemCount);

  void Init();
};
class CommonGrowthSkillCfgLoader : public GroupsOf<CommonGrowthSkillCfg, "common_growth_skill_cfg"> {
 public:
  auto GetThisSkillUpInfoList(int skill) const { return GetConfig(skill); }  // lasting
  Row<CommonGrowthSkillCfg> GetSkillByIDAndLevel(int skill, int level) const;
  std::vector<Row<CommonGrowthSkillCfg>> GetAllSkillBaseList() const;  // returns the first row of each skill
};

struct CommonGrowthEquipCfg {  // the condition for a place for equipment: four rows for each model, by its UnlockEquip
  FIELD(int, ID);
  FIELD(int, NeedColor);
  FIELD(int, NeedRank);
  FIELD(int, NeedStar);
  NAMES(int, GetEquip, "thing");
};
using CommonGrowthEquipCfgLoader = GroupsOf<CommonGrowthEquipCfg, "common_growth_equip_cfg">;

struct CommonGrowthFosterCfg {  // items that companions and mounts can be fed
  FIELD(int, ID);
  FIELD(int, GrowthType);  // 1 allies, 2 pets and wings, 3 mounts
  NAMES(int, ConsumeItem, "thing");
  FIELD(int, MaxCount);  // how often this item can be fed
  SOURCE_NAMES(std::string, PropID, "bonus,");
  FIELD(std::vector<int64_t>, propLong);  // packed properties, added each time

  void Init();
};
using CommonGrowthFosterCfgLoader = LoaderOf<CommonGrowthFosterCfg, "growth_foster_cfg">;
