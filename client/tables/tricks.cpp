/*
 * Stores the style and style-skill tables and answers lookups in both directions: from a style to
 * its skills, and from a weapon kind or a skill back to a style. The lookups scan the rows in
 * table order and stop at the first match, so duplicates after it are ignored. SetDes fills a
 * skill's description with figures for two neighbouring levels, which ValueOf and BonusOf turn
 * into text.
 */
#include "tables/tricks.h"

#include "core/texts/language.h"
#include "tables/skills.h"

REGISTER(TricksMainCfgLoader);
REGISTER(TricksPropCfgLoader);

template <class T>
static std::vector<int> KeysOf(const TableOf<int, T>& table) {
  std::vector<int> keys;
  for (auto& [key, row] : table.Entries()) keys.push_back(key);
  return keys;
}

void TricksMainCfgLoader::ReadRow(TricksMainCfg& row) {
  // Copies the row while it is whole: the move below may leave its strings and lists empty.
  if (!firstRows_.Find(row.TricksID)) firstRows_.Set(row.TricksID, row);
  rows_.Set(row.TricksID, std::move(row));
}
std::vector<int> TricksMainCfgLoader::GetAllConfigID() const { return KeysOf(rows_); }
int TricksMainCfgLoader::GetCfgById(int weaponType) const {
  for (auto& [id, row] : rows_.Entries())
    if (row.WeaponType == weaponType) return id;
  return 0;
}

int TricksPropCfgLoader::GetSkillIdByPos(int style, int position) const {
  if (Row<Skills> skills = GetConfig(style))
    for (auto& skill : *skills)
      if (skill.SkillPosition == position) return skill.SkillID;
  return 0;
}
// Position 0 is a valid result, so "not found" has to be -1. GetFactionIDBySkillID relies on this
// with its test for >= 0.
int TricksPropCfgLoader::GetIndexBySkillid(int style, int skill) const {
  if (Row<Skills> skills = GetConfig(style))
    for (size_t i = 0; i < skills->size(); ++i)
      if ((*skills)[i].SkillID == skill) return int(i);
  return -1;
}
int TricksPropCfgLoader::GetFactionIDBySkillID(int skill) const {
  for (auto& [style, skills] : styles_.Entries())
    if (GetIndexBySkillid(style, skill) >= 0) return style;
  return 0;
}
std::vector<int> TricksPropCfgLoader::GetAllConfigID() const { return KeysOf(styles_); }

int SkillFactionUtil::GetNormalSkillIcon(int style) {
  Row<TricksMainCfg> row = ConfigManager::Get<TricksMainCfgLoader>()->GetConfig(style);
  // A style without attacks must be caught here, because reading element 0 of an empty list is
  // undefined.
  return row && !row->AttackList.empty() ? row->AttackList[0] : 0;
}

static std::string Percentage(float share) { return NumberText(share * 100) + "%"; }
static std::string ValueOf(const Row<SkillUpdateCfg>& row) {
  if (!row) return "";
  const std::string& kind = row->SkillProperty1;
  // Stored in milliseconds.
  if (kind == "Countdown" || kind == "BufferAddTime") return NumberText(row->SkillValue1 / 1000);
  // This kind is stored in percent already, so 25 gives "25%". Kinds not named here are stored as
  // shares, so Percentage multiplies 0.25 by 100 first.
  if (kind == "Percentage") return NumberText(row->SkillValue1) + "%";
  return kind == "Number" ? NumberText(row->SkillValue1) : Percentage(row->SkillValue1);
}
static std::string BonusOf(const Row<SkillUpdateCfg>& row) { return row ? "+" + NumberText(row->SkillValue2) : ""; }

std::string SkillFactionUtil::SetDes(int skill, int level) {
  auto levels = ConfigManager::Get<SkillUpdateCfgLoader>();
  const auto now = levels->GetSkillUpdateCfgNyShowID(skill, level),
             next = levels->GetSkillUpdateCfgNyShowID(skill, level + 1);
  const auto other = levels->GetSkillOther(skill, level), nextOther = levels->GetSkillOther(skill, level + 1);
  std::vector<Variant> values{ValueOf(now), BonusOf(now), ValueOf(next), BonusOf(next)};
  // With a second skill's rows at both levels, its shares take places 0 and 2 and the usual values
  // move to 4 and 6. The empty text at 5 keeps the last value in its place.
  if (other && nextOther && (!now || other->SkillID != now->SkillID))
    values = {Percentage(other->SkillValue1), BonusOf(now), Percentage(nextOther->SkillValue1), BonusOf(next),
        ValueOf(now), "", ValueOf(next)};
  const std::string text = GameItemUtil::GetLanguage(Format("skill_description_{0}", {skill}));
  return GameItemUtil::FormatStringByLanguage(text, values);
}
