#include "tables/recipes.h"

REGISTER(CompositeTicketCfgLoader);
REGISTER(CompsiteItemCfgLoader);
REGISTER(CompositeEquipCfgLoader);
REGISTER(CompositeSoulCfgLoader);

void CompsiteItemCfgLoader::ReadRow(CompsiteItemCfg& row) {
  byItem_.Set(row.GetItem, {row.FunctionID, row.List});
  RecipesOf::ReadRow(row);
}
Row<CompsiteItemCfg> CompsiteItemCfgLoader::GetCfgByGetItem(int item) const {
  auto place = byItem_.Find(item);
  return place ? Find(place->first, place->second) : nullptr;
}

static auto FindIn(auto& family, int rank, int part) {
  return std::ranges::find_if(family, [&](auto& row) { return row.List == rank && row.Type == part; });
}
void CompositeEquipCfgLoader::ReadRow(CompsiteEquipCfg& row) {
  auto& family = groups_[row.FunctionID];
  auto known = FindIn(family, row.List, row.Type);
  if (known == family.end()) family.push_back(std::move(row));
  else *known = std::move(row);
}
Row<CompsiteEquipCfg> CompositeEquipCfgLoader::Find(int family, int rank, int part) const {
  auto rows = GetConfig(family);
  if (!rows) return nullptr;
  auto found = FindIn(*rows, rank, part);
  return found == rows->end() ? nullptr : &*found;
}
