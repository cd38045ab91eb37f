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
  FIELD(std::vector<std::vector<int>>, TaskIDList);  // groups of tasks, one after the other
  FIELD(int, IsCompletion);                          // 1: they may be finished at once, for gold
  FIELD(int, GivenSkill);
  FIELD(std::vector<TransferProfessionSkill>, GetAttackSkillList);
  FIELD(std::vector<TransferProfessionSkill>, RemoveAttackSkillList);
  FIELD(std::vector<int>, PropAddList);              // packed properties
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
};
class TransferProfessionCfgLoader : public LoaderOf<TransferProfessionCfg, "role_transfer_cfg"> {
 public:
  Row<TransferProfessionCfg> GetTransferProfessionCfg(int stage) const { return GetConfig(stage); }
};
