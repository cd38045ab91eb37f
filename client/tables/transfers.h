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

// A stage of a profession: what leads to it, and what it opens. 0 is before the first one.
struct TransferProfessionCfg {
  FIELD(int, ID);
  FIELD(int, NeedLevel);
  SOURCE_FIELD(std::string, Tasks);                  // "6101,6102;6103"
  FIELD(std::vector<std::vector<int>>, TaskIDList);  // groups of tasks, one after the other
  FIELD(int, IsCompletion);                          // 1: they may be finished at once, for gold
  FIELD(int, GivenSkill);
  FIELD(std::vector<TransferProfessionSkill>, GetAttackSkillList);
  FIELD(std::vector<TransferProfessionSkill>, RemoveAttackSkillList);
  FIELD(std::vector<int>, PropAddList);              // packed properties
  SOURCE_FIELD(std::string, StageProps);
  FIELD(std::vector<std::vector<int>>, StagePropAddList);
  FIELD(std::vector<std::string>, UnlockEquipmentList);
  FIELD(int, SkillLimitOld);
  FIELD(int, SkillLimitNew);
  FIELD(std::string, SkillDmgAdd);
  FIELD(std::vector<TransferProfessionItem>, NeedItemList);
  FIELD(int, NeedTask);
  FIELD(int, Point);
  FIELD(int, Model);
  FIELD(int, SoulAwake);
  FIELD(int, Weapon);

  void Init();
};
class TransferProfessionCfgLoader : public LoaderOf<TransferProfessionCfg, "role_transfer_cfg"> {
 public:
  int MaxLevel = 0;  // the highest stage
  Row<TransferProfessionCfg> GetTransferProfessionCfg(int stage) const { return GetConfig(stage); }
  // The normal attacks of a stage, which may be those of an earlier one.
  std::vector<TransferProfessionSkill> GetTransferProfessionAttackSkill(int stage) const;  // lasting

 private:
  void ReadRow(TransferProfessionCfg& row) override {
    MaxLevel = std::max(MaxLevel, row.ID);
    LoaderOf::ReadRow(row);
  }
};

// How a figure of a fighting style shows that it has come a stage further.
struct TransferShowCfg {
  FIELD(int, Action);          // the number of a skill
  FIELD(std::string, Effect);
  FIELD(int, TricksID);
};
class TransferShowCfgLoader : public LoaderOf<TransferShowCfg, "transfer_show_cfg", &TransferShowCfg::TricksID> {
 public:
  Row<TransferShowCfg> Getcfg(int style) const;  // the first of all for a style without one
};

// The steps that lead to the fourth stage.
struct SoulAwakeCfg {
  FIELD(int64_t, EXPSpend);
  FIELD(int, ID);
  FIELD(std::string, Name);
  FIELD(std::vector<int64_t>, PropList);  // packed properties
  FIELD(std::string, SoulDebris);         // "item,count"
};
class SoulAwakeCfgLoader : public LoaderOf<SoulAwakeCfg, "soulawake_cfg"> {
 public:
  std::vector<int64_t> GetPropList(int step) const {
    return GetConfig(step) ? GetConfig(step)->PropList : std::vector<int64_t>();
  }
};
