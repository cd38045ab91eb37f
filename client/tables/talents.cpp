#include "tables/talents.h"

REGISTER(GeniusTypeLoader);
REGISTER(GeniusSkillLoader);
REGISTER(GeniusExpendLoader);

std::vector<Row<GeniusTypeCfg>> GeniusTypeLoader::GenuisTypeData() const {
  std::vector<Row<GeniusTypeCfg>> types;
  for (auto& [id, row] : GetData()) types.push_back(&row);
  return types;
}

std::vector<std::pair<int, Row<GeniusSkillLoader::Steps>>> GeniusSkillLoader::GetGenuisDataByType(int type) const {
  std::vector<std::pair<int, Row<Steps>>> nodes;
  for (auto& [key, steps] : nodes_.Entries())
    if (key.second == type) nodes.emplace_back(key.first, &steps);
  return nodes;
}

std::vector<std::pair<int, int>> GeniusExpendCfg::Cost() const {
  std::vector<std::pair<int, int>> cost;
  for (std::string_view entry : SplitList(ExpendCurrency, ';')) {
    const auto parts = Split(entry, ',');
    if (parts.size() == 2)
      cost.emplace_back(cost.empty() ? -ParseInt(parts[0]) : ParseInt(parts[0]), ParseInt(parts[1]));
  }
  return cost;
}
