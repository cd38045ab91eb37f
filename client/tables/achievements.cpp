/*
 * Unpacks the reward texts of each achievement into lists, and answers questions about classes by
 * going through the whole table at each call.
 */
#include "tables/achievements.h"

#include "base/text.h"

REGISTER(AchievementMainCfgLoader);

// Appends to the lists, so a second run on the same row would double the rewards. Entries with the
// wrong number of parts are skipped.
void AchievementMainCfg::Init() {
  for (std::string_view entry : SplitList(AwardItemList, ','))
    if (const auto parts = Split(entry, '_'); parts.size() == 2)
      AwardItems.push_back({.ItemID = ParseInt(parts[0]), .Count = ParseInt(parts[1])});
  for (std::string_view entry : SplitList(OccupationAwardItemList, ','))
    if (const auto parts = Split(entry, '_'); parts.size() == 3)
      OccupationsItems.push_back(
          {.ItemID = ParseInt(parts[1]), .Count = ParseInt(parts[2]), .Prof = ParseInt(parts[0])});
}
// A single value is the target itself. Of two values, such as "3,10", the second is the target for
// the listed conditions, here 10; other conditions get 0.
std::optional<int> AchievementMainCfg::Target() const {
  const auto values = Split(ConditionArgs, ',');
  if (values.size() == 1) return ParseInt(values[0]);
  if (values.size() != 2) return {};
  // `values` are a kind and a count
  const bool hasKind = std::ranges::count(std::array{2, 8, 15, 28, 30}, int(ConditionType)) > 0;
  return hasKind ? ParseInt(values[1]) : 0;
}
std::vector<DropItem> AchievementMainCfg::AwardsFor(int profession) const {
  std::vector<DropItem> awards = AwardItems;
  std::ranges::copy_if(
      OccupationsItems, std::back_inserter(awards), [&](const DropItem& item) { return item.Prof == profession; });
  return awards;
}

// Keeps the order in which the values first appear, which a set would lose.
static void AddOnce(std::vector<int>& list, int value) {
  if (std::ranges::count(list, value) == 0) list.push_back(value);
}
std::vector<int> AchievementMainCfgLoader::GetLargeClassList() const {
  std::vector<int> classes;
  for (auto& [id, row] : GetData()) AddOnce(classes, row.LargeClass);
  return classes;
}
std::vector<int> AchievementMainCfgLoader::GetLargeClassList(int largeClass) const {
  std::vector<int> ids;
  for (auto& [id, row] : GetData())
    if (row.LargeClass == largeClass) ids.push_back(id);
  return ids;
}
std::vector<int> AchievementMainCfgLoader::GetSmallClassList(int largeClass) const {
  std::vector<int> classes;
  for (auto& [id, row] : GetData())
    if (row.LargeClass == largeClass) AddOnce(classes, row.smallClass);
  return classes;
}
Row<std::vector<DropItem>> AchievementMainCfgLoader::GetDropList(int id) const {
  auto row = GetConfig(id);
  // Points into the loader's own row, without the rewards for single professions; null if the ID
  // is unknown.
  return row ? &row->AwardItems : nullptr;
}
