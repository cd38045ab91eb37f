/*
 * Answers questions about relics and their wheels from the registered tables: Init splits an
 * unlock cost into fields, and the lookups scan rows, giving null, 0 or an empty list if nothing
 * fits.
 */
#include "tables/relics.h"

#include "base/text.h"

REGISTER(GodThingsMainCfgLoader);
REGISTER(GodThingsPropCfgLoader);
REGISTER(GodThingsWheelCfgLoader);
REGISTER(ArtifactCfgLoader);

void GodThingsMainCfg::Init() {
  const auto cost = SplitList(Unlock, ',');
  // "5,20" gives item 5 and count 20; a text with fewer than two parts leaves these fields as they
  // were.
  if (cost.size() >= 2) {
    unlockName = cost[0];
    unLockNum = ParseInt(cost[0]);
    unLockNum1 = ParseInt(cost[1]);
  }
}
std::vector<Row<GodThingsMainCfg>> GodThingsMainCfgLoader::GetList() const {
  std::vector<Row<GodThingsMainCfg>> relics;
  for (auto& [id, row] : GetData()) relics.push_back(&row);
  return relics;
}
std::vector<int64_t> GodThingsPropCfg::Props() const {
  std::vector<int64_t> props;
  Parse(UpProp, props, ',');
  return props;
}
Row<GodThingsPropCfg> GodThingsPropCfgLoader::GetConfig(int formula, int level) const {
  if (auto levels = GroupsOf::GetConfig(formula))
    for (auto& row : *levels)
      if (row.Level == level) return &row;
  return nullptr;
}
// Both ends belong to a sector, so where 0-30 and 30-60 meet, angle 30 gets the value of the one
// listed first.
int GodThingsWheelCfgLoader::ValueAt(int wheel, int angle) const {
  if (auto sectors = GetConfig(wheel))
    for (auto& sector : *sectors)
      if (sector.start <= angle && angle <= sector.end) return sector.value;
  return 0;
}
std::vector<Row<GodThingsWheelCfg>> GodThingsWheelCfgLoader::GetConfigList(int wheel, int value) const {
  std::vector<Row<GodThingsWheelCfg>> found;
  if (auto sectors = GetConfig(wheel))
    for (auto& sector : *sectors)
      if (sector.value == value) found.push_back(&sector);
  return found;
}
