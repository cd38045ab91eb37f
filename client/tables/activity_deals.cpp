/*
 * Picks rows out of the tables that Load has filled, for prize draws, points activities and rare
 * items. The lists point to the loader's own rows, in document order, so nothing in them is a copy
 * except the Draw values.
 */
#include "tables/activity_deals.h"

REGISTER(activity_template_1Loader);
REGISTER(activity_template_3Loader);
REGISTER(activity_template_6Loader);
REGISTER(activity_template_11Loader);
REGISTER(activity_template_12Loader);
REGISTER(activity_template_17Loader);
REGISTER(activity_template_101Loader);

activity_template_11Loader::Rows activity_template_11Loader::OfType(int type) const {
  Rows rows;
  for (const PointsRow& row : rows_)
    if (row.type == type) rows.push_back(&row);
  return rows;
}

std::vector<Row<TreasureRow>> activity_template_12Loader::GetActivityListRow() const {
  constexpr int drawItself = 2;
  std::vector<Row<TreasureRow>> prizes;
  for (const TreasureRow& row : rows_)
    if (row.treasureMark != drawItself) prizes.push_back(&row);
  return prizes;
}
std::vector<Draw> activity_template_12Loader::GetItemIDList() const {
  std::vector<Draw> draws;
  for (Row<TreasureRow> prize : GetActivityListRow()) {
    // A prize without items still gets a Draw, so that an index here means the same prize as in
    // GetActivityListRow.
    const ItemInfo first = prize->itemInfoList.empty() ? ItemInfo() : prize->itemInfoList.front();
    draws.push_back({first.configid, first.number});
  }
  return draws;
}

// "1_0_2002" gives 1 for place 0 and 2002 for place 2.
int RareThing::Part(size_t place) const {
  const auto parts = Split(itemID, '_');
  return place < parts.size() ? ParseInt(parts[place]) : 0;
}
