/*
 * Picks the reward that a score and a tower floor allow, and turns its experience entry into an
 * amount by evaluating a formula for the player's level.
 */
#include "tables/contests.h"

#include "tables/formula_parser.h"
#include "tables/task_steps.h"

REGISTER(XianmoPrizeCfgLoader);

Row<XianmoPrizeCfg> XianmoPrizeCfgLoader::For(const Tier& tier, int towerLevel) {
  // The first match wins, so the order from the highest floor down matters: with floors 30, 20 and
  // 10, a player at 25 gets the row for 20.
  for (auto& [level, row] : tier.Entries())
    if (level <= towerLevel) return &row;
  return nullptr;
}
Row<XianmoPrizeCfg> XianmoPrizeCfgLoader::NextAfter(int score, int towerLevel) const {
  for (auto& [points, tier] : Data())
    if (auto row = points > score ? For(tier, towerLevel) : nullptr) return row;
  return nullptr;
}

int64_t ExperienceOf(const XianmoPrizeCfg& prize, int level) {
  if (prize.ExpID <= 0) return 0;
  return int64_t(FormulaParserManager::CalcFormula(
      {{"Level", float(level)}}, ConfigManager::Get<AllocationExpCfgLoader>()->GetFormula(prize.ExpID, level)));
}
