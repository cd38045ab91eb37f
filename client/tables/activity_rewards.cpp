/*
 * Answers questions about reward rows that go beyond a lookup by ID. Some searches walk rows_,
 * which holds every row, and others byId_, which keeps one row for each ID; the choice matters
 * wherever IDs repeat.
 */
#include "tables/activity_rewards.h"

REGISTER(activity_template_2Loader);
REGISTER(activity_template_4Loader);
REGISTER(activity_template_8Loader);
REGISTER(activity_template_9Loader);
REGISTER(activity_template_14Loader);
REGISTER(activity_template_15Loader);
REGISTER(activity_template_16Loader);
REGISTER(activity_template_50Loader);
REGISTER(activity_template_53Loader);

// For "12:00,14:00", time 1 gives "14" and "00". A time beyond the list gives an empty result, so
// check its size before indexing.
std::vector<std::string> TimedReward::TimeParts(size_t time) const {
  std::vector<std::string> parts;
  if (time < itemTimeList.size())
    for (std::string_view part : SplitList(itemTimeList[time], ':')) parts.emplace_back(part);
  return parts;
}
std::vector<CommaList> activity_template_2Loader::GetTime(int activity) const {
  constexpr int withHours = 10002;
  std::vector<CommaList> times;
  if (activity == withHours)
    for (const TimedReward& row : rows_) times.push_back(row.itemTimeList);
  return times;
}

// Hides the version in ActivityTable, which would filter the items by the player's sex.
std::vector<ItemInfo> activity_template_9Loader::GetRewardByProf(int id) const {
  auto row = GetActivityRow(id);
  return row ? row->itemInfoList : ItemList();
}
int activity_template_9Loader::GetGoldCount() const {
  int gold = 0;
  // Only the first item of a row counts: rows that begin with 500 and 300 give 800.
  for (const FundRow& row : rows_)
    if (row.server_umber < 1 && !row.itemInfoList.empty()) gold += row.itemInfoList.front().number;
  return gold;
}
Row<FundRow> activity_template_9Loader::GetServerumber() const {
  for (auto& [id, row] : byId_.Entries())
    if (row->server_umber >= 1) return row;
  return nullptr;
}

// byId_ would return the last row with this ID, hence the search through rows_.
Row<RechargeSum> activity_template_15Loader::GetRowByID(int id) const {
  auto found = std::ranges::find(rows_, id, &RechargeSum::ID);
  return found == rows_.end() ? nullptr : &*found;
}

std::vector<Row<FirstRecharge>> activity_template_16Loader::GetActivityStateRows(int stage) const {
  std::vector<Row<FirstRecharge>> rows;
  for (const FirstRecharge& row : rows_)
    if (row.recgargeStage == stage) rows.push_back(&row);
  return rows;
}
