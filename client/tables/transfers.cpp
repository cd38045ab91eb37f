#include "tables/transfers.h"

#include "tables/number_lists.h"

REGISTER(TransferProfessionCfgLoader);
REGISTER(TransferShowCfgLoader);
REGISTER(SoulAwakeCfgLoader);

void TransferProfessionCfg::Init() {
  TaskIDList = NumberLists(Tasks);
  StagePropAddList = NumberLists(StageProps);
}

std::vector<TransferProfessionSkill> TransferProfessionCfgLoader::GetTransferProfessionAttackSkill(int stage) const {
  for (; stage >= 0; --stage)
    if (auto row = GetConfig(stage); row && !row->GetAttackSkillList.empty()) return row->GetAttackSkillList;
  return {};
}

Row<TransferShowCfg> TransferShowCfgLoader::Getcfg(int style) const {
  if (auto row = GetConfig(style)) return row;
  return GetData().empty() ? nullptr : &GetData().front().row;
}
