/*
 * Turns the packed texts of quest goals and rewards into fields, and picks the experience formula
 * for a level. Each Init works only on its own row. Texts with too few parts leave the fields
 * unset, except in a reward's item list, where a malformed entry throws.
 */
#include "tables/task_steps.h"

#include "base/text.h"

REGISTER(TaskHuntCfgLoader);
REGISTER(TaskCollectCfgLoader);
REGISTER(TaskTalkCfgLoader);
REGISTER(TaskDefineCfgLoader);
REGISTER(TaskRewardsPackCfgLoader);
REGISTER(AllocationExpCfgLoader);
REGISTER(TaskHighDefinePackCfgLoader);
REGISTER(TaskDescriptionCfgLoader);
REGISTER(DialogLoader);

void TaskHuntCfg::Init() {
  for (std::string_view part : SplitList(MonsterID, ',')) monsterID.emplace_back(part);
}

void TaskCollectCfg::Init() {
  for (std::string_view part : SplitList(ItemID, ',')) itemID.emplace_back(part);
  if (!itemID.empty()) needItem = ParseInt(itemID[0]);
  if (itemID.size() > 1) itemNum = ParseInt(itemID[1]);
}

void TaskTalkCfg::Init() {
  const auto numbers = SplitList(Position, ',');
  if (numbers.size() > 2) pos = Vec3(ParseDouble(numbers[0]), ParseDouble(numbers[1]), ParseDouble(numbers[2]));
  if (numbers.size() > 3) orient = float(ParseDouble(numbers[3]));
}

void TaskRewardsPackCfg::Init() {
  const auto money = SplitList(Capital, ',');
  hasItem = !money.empty();
  if (money.size() > 1) {
    itemLongCount = ParseLong(money[1]);
    // An int can't hold amounts above 2147483647; itemLongCount keeps the full value.
    itemCount = int(itemLongCount);
  }
  for (std::string_view entry : SplitList(Item, ';')) {
    const auto parts = Split(entry, '_');
    if (parts.size() != 3)
      throw std::runtime_error("Item: \"" + std::string(entry) + "\" is not for whom, what and how many, as 0_1001_5");
    itemInfo.emplace_back(entry);
    itemCfg.push_back({.prop = ParseInt(parts[0]), .cfg = ParseInt(parts[1]), .count = ParseInt(parts[2])});
  }
}

std::string AllocationExpCfgLoader::GetFormula(int id, int level) const {
  auto rows = GetConfig(id);
  if (!rows) return "0";
  // Needs the rows in ascending order of LevelSection. With sections 10, 20 and 30, level 15 takes
  // the row of 20. This check also guarantees that the search below finds a row.
  if (level >= rows->back().LevelSection) return rows->back().Formula;
  return std::ranges::find_if(*rows, [&](auto& row) { return row.LevelSection >= level; })->Formula;
}
