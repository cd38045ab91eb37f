/*
 * Looks up the rows of properties and adds up the experience between levels; a missing row counts
 * as 0.
 */
#include "tables/properties.h"

REGISTER(RolePropCfgLoader);
REGISTER(FightCapacityCfgLoader);
REGISTER(LevelExpUpgradeLoader);
REGISTER(UpgradeExpLoader);

void RolePropCfgLoader::ReadRow(RolePropCfg& row) {
  byId_.Set(row.ID, row);
  LoaderOf::ReadRow(row);
}
int RolePropCfgLoader::GetConfig(std::string_view property) const {
  auto row = rows_.Find(property);
  return row ? row->IsPercent : 0;
}

double LevelExpUpgradeLoader::GetUpgradeExp(int level) const {
  auto row = GetConfig(level);
  return row ? row->UpgradeExp : 0;
}
int LevelExpUpgradeLoader::Highest() const {
  int highest = 1;
  // A row takes its level to the next, so a last row for 99 means 100.
  for (auto& [level, row] : GetData()) highest = std::max(highest, level + 1);
  return highest;
}
double LevelExpUpgradeLoader::GetAchieveExp(int preLevel, double preExp, int curLevel, double curExp) const {
  double gained = curExp - preExp;
  // From level 3 with 50 to level 5 with 20: -30 plus the rows for 3 and 4.
  for (; preLevel < curLevel; ++preLevel) gained += GetUpgradeExp(preLevel);
  return gained;
}
