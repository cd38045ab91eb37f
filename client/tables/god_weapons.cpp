/*
 * Turns the text columns of named weapons into numbers and evaluates their formulas for experience
 * and growth. Init splits the item columns into fields, while LevelSkills splits its text anew on
 * each call. Growth rows are grouped by formula ID, and GrowthAt picks one row of a group by
 * level.
 */
#include "tables/god_weapons.h"

#include "base/log.h"
#include "base/text.h"
#include "tables/formula_parser.h"
#include "tables/number_lists.h"

REGISTER(FantasySkillCfgLoader);
REGISTER(GodWeaponAttributeFormulaCfgLoader);

void FantasySkillCfg::Init() {
  ParseSource(ConsumeItem, consumeItem);
  // Unless the text has exactly two parts, itemID and itemNum are left as they were.
  if (auto cost = SplitList(OpenItem, ','); cost.size() == 2) {
    itemID = ParseInt(cost[0]);
    itemNum = ParseInt(cost[1]);
  }
}
int FantasySkillCfg::Need(int level) const {
  return int(FormulaParserManager::CalcFormula({{"Level", float(level)}}, UpgradeExp));
}
std::vector<std::pair<int, int>> FantasySkillCfg::LevelSkills() const {
  std::vector<std::pair<int, int>> skills;
  for (std::string_view entry : SplitList(LevelSkill, ';')) {
    const auto parts = SplitList(entry, ',');
    skills.push_back(parts.size() == 2 ? std::pair(ParseInt(parts[0]), ParseInt(parts[1])) : std::pair(0, 0));
  }
  return skills;
}
void GodWeaponAttributeFormulaCfgLoader::ReadRow(GodWeaponAttributeFormulaCfg& row) {
  auto& levels = groups_[row.ID];
  // GrowthAt could never reach a second row with the same level, so a repeated level is refused.
  if (std::ranges::count(levels, row.Level, &GodWeaponAttributeFormulaCfg::Level) > 0) throw DuplicateKey();
  levels.push_back(std::move(row));
}
// Takes the first row whose Level is above `level`, so the rows must be stored with rising levels.
// With rows 10 and 20, level 9 uses the first and level 10 the second. A property index past the
// three formulas gives 0.
int GodWeaponAttributeFormulaCfgLoader::GrowthAt(int formula, int level, size_t property) const {
  if (auto rows = GetConfig(formula))
    for (auto& row : *rows)
      if (row.Level > level)
        return property < row.UpgradeValue.size()
            ? int(FormulaParserManager::CalcFormula({{"Level", float(level)}}, row.UpgradeValue[property]))
            : 0;
  return 0;
}
