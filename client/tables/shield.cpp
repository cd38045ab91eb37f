/*
 * Evaluates the formulas and packed texts in the shield tables and finds the row that applies to a
 * level.
 */
#include "tables/shield.h"

#include "base/text.h"
#include "tables/formula_parser.h"
#include "tables/number_lists.h"

REGISTER(ShieldLevelCfgLoader);
REGISTER(ShieldRankCfgLoader);
REGISTER(ShieldSkillCfgLoader);

int ShieldLevelCfg::NeedAt(int level) const {
  return int(FormulaParserManager::CalcFormula({{"ShieldLevel", float(level)}}, Exp));
}
Row<ShieldLevelCfg> ShieldLevelCfgLoader::GetCfg(int level) const {
  // Relies on ascending levels: with rows for 10 and 20, level 11 gets the row for 20.
  for (auto& [at, row] : GetData())
    if (at >= level) return &row;
  return nullptr;
}
void ShieldRankCfg::Init() { ParseSource(Prop, props); }
void ShieldSkillCfg::Init() {
  // Unless there are exactly two parts, the item and its number keep their values.
  if (auto cost = SplitList(ActiveID, ','); cost.size() == 2) {
    ActiveItemID = ParseInt(cost[0]);
    ActiveItemNum = ParseInt(cost[1]);
  }
}
