/*
 * Reads the tables by which companions grow and answers lookups by ID and level. The Init methods
 * split text columns into lists and numbers. The upgrade loader counts the levels of each growth
 * ID and notes those that unlock a skill while it reads, so that later queries need no scan.
 */
#include "tables/growth.h"

#include "base/text.h"
#include "tables/number_lists.h"

REGISTER(CommonGrowthUpgradeCfgLoader);
REGISTER(CommonGrowthPropCfgLoader);
REGISTER(CommonGrowthLevelCfgLoader);
REGISTER(CommonGrowthSkillCfgLoader);
REGISTER(CommonGrowthEquipCfgLoader);
REGISTER(CommonGrowthFosterCfgLoader);

// ---- fields that the packer computes

void CommonGrowthPropCfg::Init() {
  for (std::string_view property : SplitList(Prop, ',')) propArray.emplace_back(property);
  for (std::string_view percent : SplitList(GrowPrcent, ',')) prcentArray.emplace_back(percent);
}
void CommonGrowthSkillCfg::Init() {
  auto cost = SplitList(ActiveID, ',');
  // Unless there are exactly two parts, HasItem is false and ItemID and ItemCount are not set.
  HasItem = cost.size() == 2;
  if (HasItem) {
    ItemID = ParseInt(cost[0]);
    ItemCount = ParseInt(cost[1]);
  }
}
void CommonGrowthFosterCfg::Init() { ParseSource(PropID, propLong); }


void CommonGrowthUpgradeCfgLoader::ReadRow(CommonGrowthUpgradeCfg& row) {
  // Leaving before the count keeps repeated rows out of MaxCount and of the list of unlocking
  // levels.
  if (rows_.Find({row.ID, row.Level})) return;
  ++counts_[row.ID];
  const CommonGrowthUpgradeCfg& stored = rows_.Set({row.ID, row.Level}, row);
  // The list points to the stored row and not to the argument, so it relies on rows_ keeping its
  // rows in place while more are added.
  if (stored.Skill != 0) opening_[stored.ID].push_back(&stored);
}
Row<CommonGrowthUpgradeCfg> CommonGrowthUpgradeCfgLoader::GetConfig(int growth, int level) const {
  // Lets callers read fields without a null test. The result is never null, so testing it can't
  // reveal a missing level.
  static const CommonGrowthUpgradeCfg none;
  auto row = rows_.Find({growth, level});
  return row ? row : &none;
}
int CommonGrowthUpgradeCfgLoader::MaxCount(int growth) const {
  auto count = counts_.Find(growth);
  return count ? *count : 0;
}

void CommonGrowthLevelCfgLoader::ReadRow(CommonGrowthLevelCfg& row) {
  auto& levels = groups_[row.UpLevelID];
  // Levels are unique within a group; GetConfig would pass over the second of two equal ones.
  if (std::ranges::find(levels, row.Level, &CommonGrowthLevelCfg::Level) != levels.end()) throw DuplicateKey();
  levels.push_back(std::move(row));
}
Row<CommonGrowthLevelCfg> CommonGrowthLevelCfgLoader::GetConfig(int upLevel, int level) const {
  Row<CommonGrowthLevelCfg> nearest;
  if (auto levels = GroupsOf::GetConfig(upLevel))
    for (auto& row : *levels)
      if (row.Level >= level && (!nearest || row.Level < nearest->Level)) nearest = &row;
  return nearest;
}


Row<CommonGrowthSkillCfg> CommonGrowthSkillCfgLoader::GetSkillByIDAndLevel(int skill, int level) const {
  auto rows = GetConfig(skill);
  // The level is the position of the row in its group, counted from 0, so the order of the rows
  // matters. A level outside the group gives null.
  return rows && level >= 0 && level < int(rows->size()) ? &(*rows)[size_t(level)] : nullptr;
}
std::vector<Row<CommonGrowthSkillCfg>> CommonGrowthSkillCfgLoader::GetAllSkillBaseList() const {
  std::vector<Row<CommonGrowthSkillCfg>> first;
  for (auto& [id, rows] : GetData())
    for (auto& row : rows)
      if (row.SkillID == 0) first.push_back(&row);
  return first;
}
