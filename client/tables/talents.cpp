/*
 * Lists talent rows for callers that need whole tables or one type, and turns price texts into
 * pairs of item and count. The listed rows point at the tables' own entries, in table order.
 */
#include "tables/talents.h"

#include "tables/things.h"

REGISTER(GeniusTypeLoader);
REGISTER(GeniusSkillLoader);
REGISTER(GeniusExpendLoader);

template <class T>
static std::vector<Row<T>> AllRows(const auto& table) {
  std::vector<Row<T>> rows;
  for (auto& [id, row] : table.GetData()) rows.push_back(&row);
  return rows;
}
std::vector<Row<GeniusTypeCfg>> GeniusTypeLoader::GenuisTypeData() const { return AllRows<GeniusTypeCfg>(*this); }
std::vector<Row<GeniusSkillCfg>> GeniusSkillLoader::GetGenuisData() const { return AllRows<GeniusSkillCfg>(*this); }
std::vector<Row<GeniusExpendCfg>> GeniusExpendLoader::GenuisTypeData() const { return AllRows<GeniusExpendCfg>(*this); }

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
    // Entries without exactly two parts are skipped. The first one kept names a currency, which
    // ThingOf turns into an item ID; later ones hold item IDs already. "2,100;5001,3" gives the
    // item for currency 2 with 100, then {5001, 3}.
    if (parts.size() == 2)
      cost.emplace_back(
          cost.empty() ? ThingOf(CapitalType(ParseInt(parts[0]))) : ParseInt(parts[0]), ParseInt(parts[1]));
  }
  return cost;
}
