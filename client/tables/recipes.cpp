/*
 * Stores recipes so that a later one replaces an earlier one with the same place in its group, and
 * searches them from the other side: which recipes use up a given item. UsesInRecipes passes each
 * kind of recipe through the same two steps, look for the ingredients and add for the level limit;
 * wings go straight to add.
 */
#include "tables/recipes.h"

#include <cmath>

#include "tables/equipment.h"
#include "tables/wing_making.h"

REGISTER(CompositeTicketCfgLoader);
REGISTER(CompsiteItemCfgLoader);
REGISTER(CompositeEquipCfgLoader);
REGISTER(CompositeSoulCfgLoader);

void CompsiteItemCfgLoader::ReadRow(CompsiteItemCfg& row) {
  // Keeps the recipe's numbers and not a pointer, because a growing group moves its rows. Comes
  // before the base class, which moves the row away.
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

// Three items at a chance of 0.4 make 7.5, so 8. The floor of 0.1 prevents a division by zero and
// limits the result to ten times the need.
int UseInRecipe::UsesUp() const { return int(std::ceil(takes / std::max(0.1, chance))); }

bool IsWingOf(const EquipMainCfg& piece, int rank) {
  return piece.EquipType == "Wing" && piece.Rank == rank && piece.IsAddTime != 1;
}
std::vector<UseInRecipe> UsesInRecipes(int thing, int playerLevel, int profession) {
  std::vector<UseInRecipe> found;
  const auto add = [&](const UseInRecipe& use) {
    constexpr int soon = 10;  // levels; about the distance from one set of gear to the next
    auto made = FindPiece(use.makes);
    // The higher of the recipe's level and the made piece's level counts: at level 50, both may be
    // 60 at most.
    if (std::max(use.level, made ? made->NeedLevel : 0) <= playerLevel + soon) found.push_back(use);
  };
  const auto look = [&](const auto& row, const std::vector<CompoundItem>& needs) {
    for (const CompoundItem& need : needs)
      if (need.id == thing) add({row.GetItem, need.count, row.Rate / 100.0, row.NeedLevel});
  };
  for (auto& [family, rows] : ConfigManager::Get<CompositeEquipCfgLoader>()->GetData())
    for (auto& row : rows)
      if (IsForProfession(row.NeedProf, profession)) look(row, row.NeedItemList);
  for (auto& [group, rows] : ConfigManager::Get<CompsiteItemCfgLoader>()->GetData())
    for (auto& row : rows) look(row, row.NeedItemList);
  for (auto& [group, rows] : ConfigManager::Get<CompositeSoulCfgLoader>()->GetData())
    for (auto& row : rows) look(row, row.NeedSoulList);
  const auto tickets = ConfigManager::Get<CompositeTicketCfgLoader>();
  for (int i = 0; i < tickets->GetCount(); ++i) look(*tickets->GetValue(i), tickets->GetValue(i)->NeedItemList);

  auto piece = FindPiece(thing);
  for (auto& [wingClass, rows] : ConfigManager::Get<WingCompoundCfgLoader>()->GetData())
    for (const WingCompoundCfg& row : rows) {
      // A class with a single row serves all professions.
      const bool isHis = rows.size() == 1 || row.Prof == profession;
      if (!piece || !isHis || !IsWingOf(*piece, ParseInt(Split(row.NeedWing, ',')[0]))) continue;
      // Each wing that can result gets its own entry. Level 0 leaves the limit to the wing's own
      // level.
      for (std::string_view made : Split(row.GetItem, ',')) add({ParseInt(made), 1, row.BaseRate, 0});
    }
  return found;
}
