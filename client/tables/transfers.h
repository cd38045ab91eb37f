#pragma once
#include "core/config/loader_of.h"

struct TransferProfessionSkill {
  FIELD(int, skillID);
  FIELD(int, skillLevel);
};
struct TransferProfessionItem {
  FIELD(int, itemCount);
  FIELD(int, itemID);
};

// A stage of a profession: its conditions, and what it unlocks. Stage 0 is the one before the first.
struct TransferProfessionCfg {
  FIELD(int, ID);
  NAMES(int, NeedLevel, "level");
  // Groups of quests, one after the other: "6101,6102;6103".
  NAMES(std::vector<std::vector<int>>, TaskIDList, "task,;");
  FIELD(int, IsCompletion);  // 1: the player can finish the quests at once, for gold
  NAMES(int, GivenSkill, "skill");
  FIELD(std::vector<TransferProfessionSkill>, GetAttackSkillList);
  FIELD(std::vector<TransferProfessionSkill>, RemoveAttackSkillList);
  NAMES(std::vector<int>, PropAddList, "bonus;");  // packed properties
  NAMES(std::vector<std::vector<int>>, StagePropAddList, "bonus,;");
  FIELD(std::vector<std::string>, UnlockEquipmentList);
  FIELD(int, SkillLimitOld);
  FIELD(int, SkillLimitNew);
  FIELD(std::string, SkillDmgAdd);
  FIELD(std::vector<TransferProfessionItem>, NeedItemList);
  NAMES(int, NeedTask, "task");
  FIELD(int, Point);
  FIELD(int, Model);
  FIELD(int, SoulAwake);
  FIELD(int, Weapon);
};
class TransferProfessionCfgLoader : public LoaderOf<TransferProfessionCfg, "role_transfer_cfg"> {
 public:
  int MaxLevel = 0;  // the highest stage
  Row<TransferProfessionCfg> GetTransferProfessionCfg(int stage) const { return GetConfig(stage); }
  // Returns the normal attacks of a stage, or those of the last earlier stage that has any.
  std::vector<TransferProfessionSkill> GetTransferProfessionAttackSkill(int stage) const;  // lasting

 private:
  void ReadRow(TransferProfessionCfg& row) override {
    MaxLevel = std::max(MaxLevel, row.ID);
    LoaderOf::ReadRow(row);
  }
};

// Returns the quests of a stage that are left for a player at `step` of `part`. The last entry of each part isn't a
// quest. Quests for a power or level that the player has already are left out.
std::vector<int> TransferTasksLeft(const TransferProfessionCfg& stage, int part, int step, int64_t power, int level);

// How a character presents a new stage of the profession, by fighting style.
struct TransferShowCfg {
  FIELD(int, Action);  // the number of a skill
  NAMES(std::string, Effect, "effect,");
  NAMES(int, TricksID, "style");
};
class TransferShowCfgLoader : public LoaderOf<TransferShowCfg, "transfer_show_cfg", &TransferShowCfg::TricksID> {
 public:
  Row<TransferShowCfg> Getcfg(int style) const;  // the first row if the style has none
};

// The steps that lead to the fourth stage.
struct SoulAwakeCfg {
  FIELD(int64_t, EXPSpend);
  FIELD(int, ID);
  NAMES(std::string, Name, "text");
  NAMES(std::vector<int64_t>, PropList, "bonus;");  // packed properties
  NAMES(std::string, SoulDebris, "thing,count");  // "item,count"
};
class SoulAwakeCfgLoader : public LoaderOf<SoulAwakeCfg, "soulawake_cfg"> {
 public:
  std::vector<int64_t> GetPropList(int step) const {
    return GetConfig(step) ? GetConfig(step)->PropList : std::vector<int64_t>();
  }
};
