#include "tables/tricks.h"

REGISTER(TricksMainCfgLoader);
REGISTER(TricksPropCfgLoader);

template <class T> static std::vector<int> KeysOf(const TableOf<int, T>& table) {
  std::vector<int> keys;
  for (auto& [key, row] : table.Entries()) keys.push_back(key);
  return keys;
}

void TricksMainCfgLoader::ReadRow(TricksMainCfg& row) {
  if (!firstRows_.Find(row.TricksID)) firstRows_.Set(row.TricksID, row);
  rows_.Set(row.TricksID, std::move(row));
}
std::vector<int> TricksMainCfgLoader::GetAllConfigID() const { return KeysOf(rows_); }
int TricksMainCfgLoader::GetCfgById(int weaponType) const {
  for (auto& [id, row] : rows_.Entries()) if (row.WeaponType == weaponType) return id;
  return 0;
}

int TricksPropCfgLoader::GetSkillIdByPos(int style, int position) const {
  if (Row<Skills> skills = GetConfig(style))
    for (auto& skill : *skills) if (skill.SkillPosition == position) return skill.SkillID;
  return 0;
}
int TricksPropCfgLoader::GetIndexBySkillid(int style, int skill) const {
  if (Row<Skills> skills = GetConfig(style))
    for (size_t i = 0; i < skills->size(); ++i) if ((*skills)[i].SkillID == skill) return int(i);
  return -1;
}
int TricksPropCfgLoader::GetFactionIDBySkillID(int skill) const {
  for (auto& [style, skills] : styles_.Entries()) if (GetIndexBySkillid(style, skill) >= 0) return style;
  return 0;
}
std::vector<int> TricksPropCfgLoader::GetAllConfigID() const { return KeysOf(styles_); }

int SkillFactionUtil::GetNormalSkillIcon(int style) {
  Row<TricksMainCfg> row = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(style);
  return row && !row->AttackList.empty() ? row->AttackList[0] : 0;
}
