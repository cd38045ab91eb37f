/*
 * Finds the suit bonus reached by a number of worn pieces, and filters random properties by
 * colour. The random rows are returned as copies, and an unknown ID gives an empty list.
 */
#include "tables/suits.h"

REGISTER(EquipSuitCfgLoader);
REGISTER(ForgingCfgLoader);
REGISTER(RandomCfgLoader);
REGISTER(TotalStarCfgLoader);
REGISTER(TotalUpgradeCfgLoader);

std::vector<int64_t> EquipSuit::Props() const {
  std::vector<int64_t> props;
  for (int64_t packed : {SuitProp1, SuitProp2, SuitProp3, SuitProp4})
    if (packed > 0) props.push_back(packed);
  return props;
}
Row<EquipSuit> EquipSuitCfgLoader::GetConfig(int suit, int level, int pieces) const {
  Row<EquipSuit> reached;
  if (auto rows = GetConfig(suit, level))
    for (const EquipSuit& row : *rows) {
      // Needs rows in ascending SuitCount: with rows for 2, 4 and 6, five pieces get the row for 4
      // and one piece gets none.
      if (row.SuitCount > pieces) break;
      reached = &row;
    }
  return reached;
}

static std::vector<RandomCfg> Those(const Row<std::deque<RandomCfg>>& rows, auto fits) {
  std::vector<RandomCfg> found;
  if (rows) std::ranges::copy_if(*rows, std::back_inserter(found), fits);
  return found;
}
std::vector<RandomCfg> RandomCfgLoader::GetConfig(int id, int color) const {
  // The qualifier is needed because the GetConfig declared in this class hides the inherited one.
  return Those(GroupsOf::GetConfig(id), [&](const RandomCfg& row) { return row.RandomColor == color; });
}
std::vector<RandomCfg> RandomCfgLoader::GetRecRandomCfgList(int id, int highestColor) const {
  return Those(GroupsOf::GetConfig(id), [&](const RandomCfg& row) { return row.RandomColor <= highestColor; });
}
