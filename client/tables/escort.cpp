/*
 * Registers the cart escort tables and picks the refresh price by the looks so far.
 */
#include "tables/escort.h"

REGISTER(EscortMainCfgLoader);
REGISTER(EscortLevelCfgLoader);
REGISTER(EscortRefreshCfgLoader);

int EscortRefreshCfgLoader::GetNeedCost(int count) const {
  for (auto& [index, row] : GetData())
    if (index > count) return row.CostNum;
  return 0;
}
