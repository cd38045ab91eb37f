/*
 * Turns the rewards of a floor into a list and answers questions about the order of floors. The
 * searches walk the table in its order, so they rely on ascending IDs.
 */
#include "tables/laojun.h"

REGISTER(LaoJunCloneCfgLoader);
REGISTER(LaoJunRuleCfgLoader);

void LaoJunCloneCfg::Init() {
  ItemList.clear();
  for (std::string_view entry : SplitList(ItemShow, ';')) {
    const auto parts = Split(entry, ',');
    // An entry without an amount is kept with 0: "1001" becomes {1001, 0}.
    ItemList.push_back({ParseInt(parts[0]), parts.size() > 1 ? ParseLong(parts[1]) : 0});
  }
}

int LaoJunCloneCfgLoader::GetMinTower(int floor) const {
  for (auto& [id, row] : GetData())
    if (id > floor) return id;
  return 0;
}
LaoJunCloneCfgLoader::Floors LaoJunCloneCfgLoader::GetSameTowerDataByType(int tower) const {
  Floors floors;
  for (auto& [id, row] : GetData())
    if (row.TaType == std::max(tower, 1)) floors.push_back(&row);
  return floors;
}
Row<LaoJunCloneCfg> LaoJunCloneCfgLoader::GetCloseUnLockTaCfg(int tower, int floor) const {
  const Floors floors = GetSameTowerDataByType(tower);
  // A floor that isn't in this tower gives the end of the list, and so no result. If floors 3 and
  // 4 unlock nothing but 5 does, starting with 3 gives 5.
  auto from = std::ranges::find(floors, floor, [](auto& row) { return row->ID; });
  auto next = std::find_if(from, floors.end(), [](auto& row) { return row->UnlockType > 0; });
  return next == floors.end() ? nullptr : *next;
}
std::vector<int> LaoJunCloneCfgLoader::GetStartAndEndID() const {
  std::vector<int> floors;
  for (auto& [id, row] : GetData()) floors.push_back(id);
  return floors;
}
