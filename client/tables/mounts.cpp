/*
 * Looks up mounts, their skins and their skills by scanning the loaded rows, so that callers can
 * start from a model number or a skill ID instead of a row's key.
 */
#include "tables/mounts.h"

REGISTER(MountAttributeCfgLoader);
REGISTER(MountSkinCfgLoader);
REGISTER(MountFormulaCfgLoader);
REGISTER(MountSkillCfgLoader);
REGISTER(MountUpCfgLoader);

int MountSkinCfgLoader::ConfigByModelName(int model) const {
  for (auto& [id, row] : GetData())
    if (row.ModelName == std::to_string(model)) return id;
  return 0;
}

std::vector<int> MountAttributeCfgLoader::GetAllID() const {
  constexpr int NotForPlayers = 99;
  std::vector<int> ids;
  for (auto& [id, row] : GetData())
    if (row.Color != NotForPlayers) ids.push_back(id);
  return ids;
}

// The first row is for the unlearned skill and doesn't count: 11 rows mean a highest level of 10.
int MountSkillCfgLoader::GetSkillMaxLevel(int skill) const {
  for (auto& [id, rows] : GetData())
    if (std::ranges::find(rows, skill, &MountSkillCfg::SkillID) != rows.end()) return int(rows.size()) - 1;
  return 0;
}
Row<MountSkillCfg> MountSkillCfgLoader::GetConfig(int skill, int level) const {
  // The level only chooses the column: at 0, the match is the row that leads to the skill.
  auto column = level > 0 ? &MountSkillCfg::SkillID : &MountSkillCfg::NextSkillID;
  for (auto& [id, rows] : GetData())
    if (auto row = std::ranges::find(rows, skill, column); row != rows.end()) return &*row;
  return nullptr;
}
