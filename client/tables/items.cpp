#include "tables/items.h"

REGISTER(ItemMainCfgLoader);
REGISTER(CapitalCfgLoader);

Row<ItemMainCfg> ItemMainCfgLoader::FindItemByTypeMaxLevel(int type, int level) const {
  Row<ItemMainCfg> best;
  for (auto& [id, row] : GetData())
    if (row.Type == type && row.NeedLevel <= level && (!best || row.NeedLevel > best->NeedLevel)) best = &row;
  return best;
}
