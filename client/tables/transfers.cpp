#include "tables/transfers.h"

REGISTER(TransferProfessionCfgLoader);
REGISTER(TransferShowCfgLoader);
REGISTER(SoulAwakeCfgLoader);

std::vector<TransferProfessionSkill> TransferProfessionCfgLoader::GetTransferProfessionAttackSkill(int stage) const {
  for (; stage >= 0; --stage)
    if (auto row = GetConfig(stage); row && !row->GetAttackSkillList.empty()) return row->GetAttackSkillList;
  return {};
}

Row<TransferShowCfg> TransferShowCfgLoader::Getcfg(int style) const {
  if (auto row = GetConfig(style)) return row;
  return GetData().empty() ? nullptr : &GetData().front().row;
}
