#pragma once  // To know what a fighting style and its skills are called and do, and what raises them
#include "tables/tricks.h"

// How fighting styles grow: what their skills cost level by level, what the styles give to whoever has them, and what
// players read about it.

struct TricksConsumeCfg {  // what it costs to raise a skill from one of its levels
  FIELD(int, ID);
  NAMES(int, TricksID, "style");
  NAMES(int, SkillID, "skill");
  FIELD(int, Number);  // the level
  NAMES(std::string, ItemID, "thing,count;");
  NAMES(std::vector<int>, itemIdList, "thing;");
  FIELD(std::vector<std::string>, itemNumList);
  std::vector<std::pair<int, int>> Cost() const;  // things and how many
};
class TricksConsumeCfgLoader : public GroupsOf<TricksConsumeCfg, "tricks_consume_cfg", &TricksConsumeCfg::SkillID> {
 public:
  Row<TricksConsumeCfg> GetConfigByNum(int skill, int level) const;  // none at the last level
  const std::vector<int>& GetConsumeItemIDList(int style) const;     // all that its skills cost, each once

 private:
  void ReadRow(TricksConsumeCfg& row) override;
  TableOf<int, std::vector<int>> items_;
};

struct RoutineMasterCfg {  // what a style gives besides its skills
  NAMES(int, ID, "style");
  FIELD(int, Level);                      // 1 for having it, 2 later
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
  FIELD(int, ID);                // the place, from 1 on
  FIELD(int, Level);
  FIELD(float, ExpendPractice);  // what the next level costs
  FIELD(float, ExpendSilver);
  NAMES(std::string, UpProp, "bonus,");
  FIELD(int, RecoverTmie);
  FIELD(float, RecoverRate);
  FIELD(int64_t, upProp1);       // packed properties; the second may be missing
  FIELD(int64_t, upProp2);
  void Init();
};
class SkillSlotLevelCfgLoader : public ConfigLoaderBase {
 public:
  void OnLoad() override {
    ReadPlain<SkillSlotLevelCfg>("skill_slot_level_cfg", {this, &SkillSlotLevelCfgLoader::ReadRow});
  }
  Row<SkillSlotLevelCfg> GetCfg(int place, int level) const { return rows_.Find({place, level}); }
  // Raises the lowest again and again for as long as that can be paid. Both sums begin with what they are.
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
  Row<SkillSlotMainCfg> GetCfg(int level) const;  // the first at that level or above
};

struct RoleSkillUiCfg {  // the skills in the list of a profession
  NAMES(int, ID, "skill");
  FIELD(int, Prof);       // 0: for all
  FIELD(int, SkillType);  // 1 active, 2 passive
};
class RoleSkillUiCfgLoader : public LoaderOf<RoleSkillUiCfg, "role_skill_ui_cfg"> {
 public:
  std::vector<int> GetKeys() const;
  std::vector<int> GetSkill(int profession, int type) const;  // their ids
};

namespace SkillFactionUtil {
std::string StyleName(int style);         // in the colour of the item that teaches it
std::string StyleKind(int style);         // "Attack": the first part of the text "tricksprop_1"
std::string SkillName(int skill);
}  // namespace SkillFactionUtil
