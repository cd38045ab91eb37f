/*
 * Loads the skill tables and answers lookups in them. The loaders based on SkillDocuments share
 * ReadListed, which hands the rows to the virtual ReadRow; overrides derive the index of levels or
 * the list of animations there, before the row is stored. Lookups of single rows give an empty Row
 * when nothing matches, so callers test it before use.
 */
#include "tables/skills.h"

REGISTER(SkillMainCfgLoader);
REGISTER(SkillActionCfgLoader);
REGISTER(SkillSphereLoader);
REGISTER(SkillUpdateCfgLoader);
REGISTER(ComboSkillRecLoader);

template <class T>
void SkillDocuments<T>::ReadListed(RuleListType list, const std::string& table) {
  const Callback<void(T&)> addRow{this, &SkillDocuments::ReadRow};
  const std::string bundle = "rule/skill.bundle";
  if (IsAsked()) return ReadConfig<T>(table, addRow, bundle);
  for (auto& documents : ConfigManager::GetRuleList(list)) {
    if (documents.RuleList.empty()) LogError(ReplaceAll(table, "_", " ") + " load error.");
    for (std::string_view name : documents.RuleList) {
      // Without a slash, npos + 1 wraps to 0 and nothing is cut. "a/b/skill_x.txt" ends up as
      // "skill_x".
      name.remove_prefix(name.find_last_of("/\\") + 1);
      ReadConfig<T>(std::string(name.substr(0, name.rfind('.'))), addRow, bundle);
    }
  }
}
template <class T>
Row<T> SkillDocuments<T>::Find(int id, const char* kind) const {
  // Returns before the warning, since 0 is a normal value for no skill.
  if (id <= 0) return nullptr;
  Row<T> row = rows_.Find(id);
  if (!row) LogWarning(Format("Failed to get skill {0} config value {1}", {kind, id}));
  return row;
}

// ---- skills

void SkillMainCfgLoader::ReadRow(SkillMainCfg& row) {
  levels_[row.BaseSkill].push_back({row.ID, row.Level});
  rows_.Set(row.ID, std::move(row));
}
std::vector<int> SkillMainCfgLoader::GetKeys() const {
  std::vector<int> keys;
  for (auto& [id, row] : GetData()) keys.push_back(id);
  return keys;
}
std::vector<Row<SkillMainCfg>> SkillMainCfgLoader::GetSkillMainCfgs(int profession, int style) const {
  auto rows = GetSkillMainCfgs(style);
  std::erase_if(rows, [&](auto& row) { return row->Element != profession; });
  return rows;
}
std::vector<Row<SkillMainCfg>> SkillMainCfgLoader::GetSkillMainCfgs(int style) const {
  std::vector<Row<SkillMainCfg>> rows;
  for (auto& [id, row] : GetData())
    if (row.SkillStyle == style) rows.push_back(&row);
  return rows;
}
// The entries stand in reading order, so all are compared. With >= the later of two equal levels
// wins: levels 1, 3, 3 give the third entry's skill.
int SkillMainCfgLoader::GetMaxSkillID(int baseSkill) const {
  auto levels = levels_.Find(baseSkill);
  if (!levels || levels->empty()) return 0;
  auto highest = levels->begin();
  for (auto at = highest; at != levels->end(); ++at)
    if (at->level >= highest->level) highest = at;
  return highest->skill;
}
bool SkillMainCfgLoader::NeedTarget(int skill) const {
  auto row = GetValue(skill);
  return row && row->NeedLock == 1;
}
// An unknown skill gives false, just like one for enemies.
bool SkillMainCfgLoader::GetSkillFightType(int skill) const {
  auto row = GetValue(skill);
  return row && row->FightStyle != 0;
}

// ---- animations

void SkillActionCfgLoader::ReadRow(SkillActionCfg& row) {
  // Must run before the move below. Empty names are dropped, so positions can shift: "a", "", "b"
  // becomes {"a", "b"}.
  for (const std::string& action : row.Actions())
    if (!action.empty()) row.ActionList.push_back(action);
  rows_.Set(row.ID, std::move(row));
}
const std::vector<std::string>& SkillActionCfgLoader::GetActionList(int skill) const {
  static const std::vector<std::string> none;
  if (auto row = rows_.Find(skill)) return row->ActionList;
  LogWarning("Failed to get skill action config value " + std::to_string(skill));
  return none;
}

// ---- levels

void SkillUpdateCfgLoader::ReadRow(SkillUpdateCfg& row) {
  if (rows_.Find({row.SkillID, row.SkillLevel}))  // a duplicate ends the reading of the table
    throw std::runtime_error(Format("技能ID{0}  技能等级{1}", {row.SkillID, row.SkillLevel}));
  // No move here, as the next line still needs the row.
  rows_.Set({row.SkillID, row.SkillLevel}, row);
  shown_.Set({row.ShowSkillID, row.SkillLevel}, row);
}
float SkillUpdateCfgLoader::GetValue1(int skill, int level) const {
  auto row = GetSkillUpdateCfg(skill, level);
  return row ? row->SkillValue1 : 0;
}
// If skills 10 and 11 are both shown as 10 at level 2, asking for 10 and 2 skips its own row and
// finds that of 11.
Row<SkillUpdateCfg> SkillUpdateCfgLoader::GetSkillOther(int skill, int level) const {
  for (auto& [key, row] : rows_.Entries())
    if (row.ShowSkillID == skill && row.SkillLevel == level && row.SkillID != skill) return &row;
  return nullptr;
}

// The template's members are defined in this file, so a row type used elsewhere needs its line
// here, or linking fails.
template class SkillDocuments<SkillMainCfg>;
template class SkillDocuments<SkillActionCfg>;
template class SkillDocuments<SkillSphereCfg>;

Row<SkillMainCfg> FindSkill(int skill) { return ConfigManager::Get<SkillMainCfgLoader>()->GetValue(skill); }
std::string SkillIcon(int skill) {
  const Row<SkillMainCfg> row = FindSkill(skill);
  return row ? row->SkillIcon : "";
}
