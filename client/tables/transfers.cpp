/*
 * Finds what a stage of a profession gives and which quests it still asks for, with fallbacks for
 * stages and styles without data of their own.
 */
#include "tables/transfers.h"

#include "tables/task_steps.h"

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

std::vector<int> TransferTasksLeft(const TransferProfessionCfg& stage, int part, int step, int64_t power, int level) {
  constexpr int ofLevel = 14, ofPower = 19;  // kinds of "task_define_cfg"
  std::vector<int> left;
  // Only the starting part begins at step: with {6101,6102,1} and {6103,1}, part 0 and step 1, the
  // loops visit 6102 and 6103. Writing k + 1 avoids the wrap of size() - 1 on an empty part.
  for (size_t i = size_t(part); i < stage.TaskIDList.size(); ++i)
    for (size_t k = i == size_t(part) ? size_t(step) : 0; k + 1 < stage.TaskIDList[i].size(); ++k) {
      const int task = stage.TaskIDList[i][k];
      auto goal = ConfigManager::Get<TaskDefineCfgLoader>()->GetConfig(task);
      // -1 marks goals that power and level can't decide, so those quests stay in the list.
      const int64_t has = !goal ? -1 : goal->DefineType == ofPower ? power : goal->DefineType == ofLevel ? level : -1;
      if (has < 0 || has < ParseLong(goal->Argments)) left.push_back(task);
    }
  return left;
}
