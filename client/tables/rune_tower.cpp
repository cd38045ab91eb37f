/*
 * Finds the floors of a rune tower, counts the towers and gives the floor that follows another,
 * each time by scanning the table.
 */
#include "tables/rune_tower.h"

#include <set>

#include "tables/number_lists.h"

REGISTER(RuneTowerCfgLoader);

void RuneTowerCfg::Init() { ParseSource(ItemShow, itemShow); }

RuneTowerCfgLoader::Floors RuneTowerCfgLoader::GetTowerDataByTower(int tower) const {
  Floors floors;
  for (auto& [id, row] : GetData())
    if (row.TaType == tower) floors.push_back(&row);
  std::ranges::sort(floors, {}, [](auto& row) { return row->FloorNum; });
  return floors;
}
RuneTowerCfgLoader::Floors RuneTowerCfgLoader::GetTowerDataByID(int floor) const {
  // Floors 0 and 1 lead to the first tower without a lookup.
  if (floor < 2) return GetTowerDataByTower(1);
  auto row = GetConfig(floor);
  return row ? GetTowerDataByTower(row->TaType) : Floors();
}
int RuneTowerCfgLoader::GetMaxTap() const {
  std::set<int> towers;
  for (auto& [id, row] : GetData()) towers.insert(row.TaType);
  // Counts different towers, so towers 1 and 3 give 2.
  return int(towers.size());
}
int RuneTowerCfgLoader::NextAfter(int floor) const {
  int next = 0;
  for (auto& [id, row] : GetData())
    if (id > floor && (next == 0 || id < next)) next = id;
  return next;
}
