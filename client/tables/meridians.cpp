/*
 * Parses the items that raise a step's chance, and finds the step for a level by scanning its
 * group.
 */
#include "tables/meridians.h"

REGISTER(PulseMainCfgLoader);
REGISTER(PulseStrongLoader);

std::vector<AddRateItem> PulseStrongCfg::RateItems() const {
  std::vector<AddRateItem> items;
  for (std::string_view entry : SplitList(UpItem, ';')) {
    const auto parts = Split(entry, ',');
    // Entries without exactly three parts are skipped.
    if (parts.size() != 3) continue;
    const auto rate = ParseNumber<float>(parts[2]);
    items.push_back({ParseInt(parts[0]), ParseInt(parts[1]), NumberText(rate * 100) + "%", rate});
  }
  return items;
}

Row<PulseStrongCfg> PulseStrongLoader::GetConfig(int steps, int level) const {
  // The qualified name is needed because this class's own GetConfig hides the inherited one.
  if (auto rows = GroupsOf::GetConfig(steps))
    for (const PulseStrongCfg& row : *rows)
      if (row.Level == level) return &row;
  return nullptr;
}
