#pragma once  // To know the price of a style's skills: TricksConsumeCfgLoader
// To know the bonuses of a style: RoutineMasterLoader
// To know the name of a style or skill: SkillFactionUtil::StyleName, SkillFactionUtil::SkillName
#include "tables/tricks.h"

// How fighting styles grow: the price of each skill level, the bonuses of a style, and the texts about them.

struct TricksConsumeCfg {  // the price of raising a skill from one of its levels
  FIELD(int, ID);
  NAMES(int, TricksID, "style");
  NAMES(int, SkillID, "skill");
  FIELD(int, Number);  // the level
  NAMES(std::string, ItemID, "thing,count;");
  NAMES(std::vector<int>, itemIdList, "thing;");
  FIELD(std::vector<std::string>, itemNumList);
  std::vector<std::pair<int, int>> Cost() const;  // items and counts
};
class TricksConsumeCfgLoader : public GroupsOf<TricksConsumeCfg, "tricks_consume_cfg", &TricksConsumeCfg::SkillID> {
 public:
  Row<TricksConsumeCfg> GetConfigByNum(int skill, int level) const;  // none at the last level
  // The items that its skills need, without duplicates.
  const std::vector<int>& GetConsumeItemIDList(int style) const;

 private:
  void ReadRow(TricksConsumeCfg& row) override;
  TableOf<int, std::vector<int>> items_;
};

struct RoutineMasterCfg {  // the bonuses of a style besides its skills
  NAMES(int, ID, "style");
  FIELD(int, Level);                      // 1 for knowing the style, 2 later
  NAMES(std::string, Prop, "bonus,");
  FIELD(std::vector<int64_t>, PropList);  // packed properties
  void Init();
};
class RoutineMasterLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override { ReadBinary<RoutineMasterCfg>("routine_master_cfg", {this, &RoutineMasterLoader::ReadRow}); }
  Row<RoutineMasterCfg> GetConfig(int style, int level) const { return rows_.Find({style, level}); }
  void GetIdList(std::vector<int>& styles) const;

 private:
  void ReadRow(RoutineMasterCfg& row) { rows_.Add({row.ID, row.Level}, std::move(row)); }
  TableOf<std::pair<int, int>, RoutineMasterCfg> rows_;
};

// The levels of the five places of the skill bar: the normal attack and four skills. They count for all styles.
struct SkillSlotLevelCfg {
  FIELD(int, ID);                // the place, from 1
  FIELD(int, Level);
  FIELD(float, ExpendPractice);  // the price of the next level
  FIELD(float, ExpendSilver);
  NAMES(std::string, UpProp, "bonus,");
  FIELD(int, RecoverTmie);
  FIELD(float, RecoverRate);
  FIELD(int64_t, upProp1);       // packed properties; the second may be 0
  FIELD(int64_t, upProp2);
  void Init();
};
class SkillSlotLevelCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override {
    ReadPlain<SkillSlotLevelCfg>("skill_slot_level_cfg", {this, &SkillSlotLevelCfgLoader::ReadRow});
  }
  Row<SkillSlotLevelCfg> GetCfg(int place, int level) const { return rows_.Find({place, level}); }
  // Raises the lowest of `levels` again and again while `silver` and `practice` are enough. Adds the prices to the
  // sums.
  void GetAllCost(int64_t silver, int practice, std::vector<int>& levels, float& silverSum, float& practiceSum) const;

 private:
  void ReadRow(SkillSlotLevelCfg& row);
  TableOf<std::pair<int, int>, SkillSlotLevelCfg> rows_;
};

struct SkillSlotMainCfg {
  FIELD(int, Level);
  FIELD(std::string, Shield);
  FIELD(float, DefRate);
  FIELD(std::string, Exp);
  FIELD(int, RecoverTmie);
  FIELD(float, RecoverRate);
};
class SkillSlotMainCfgLoader : public LoaderOf<SkillSlotMainCfg, "skill_slot_main_cfg", &SkillSlotMainCfg::Level> {
 public:
  Row<SkillSlotMainCfg> GetCfg(int level) const;  // the first row for that level or a higher one
};

struct RoleSkillUiCfg {  // the skills in the list of a profession
  NAMES(int, ID, "skill");
  FIELD(int, Prof);       // 0: for all
  FIELD(int, SkillType);  // 1 active, 2 passive
};
class RoleSkillUiCfgLoader : public LoaderOf<RoleSkillUiCfg, "role_skill_ui_cfg"> {
 public:
  std::vector<int> GetKeys() const;
  std::vector<int> GetSkill(int profession, int type) const;  // the IDs of the skills
};

namespace SkillFactionUtil {
std::string StyleName(int style);         // in the colour of the item that teaches it
std::string StyleKind(int style);         // such as "Attack": the first part of the text "tricksprop_1"
std::string SkillName(int skill);
}  // namespace SkillFactionUtil
