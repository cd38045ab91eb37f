/*
 * Lists the market's category IDs and finds one kind by scanning its category's rows; a missing
 * category or kind gives null.
 */
#include "tables/market.h"

REGISTER(MarketMainCfgLoader);

std::vector<int> MarketMainCfgLoader::GetIDValue() const {
  std::vector<int> ids;
  for (auto& [id, kinds] : GetData()) ids.push_back(id);
  return ids;
}
Row<MarketMainCfg> MarketMainCfgLoader::GetValue(int id, int type) const {
  if (auto kinds = GetConfig(id))
    for (const MarketMainCfg& kind : *kinds)
      if (kind.Type == type) return &kind;
  return nullptr;
}
