/*
 * Groups rows by kind and finds the parts of a festival by name. GetSamllActivityType yields the
 * kinds that GetActivityRows then accepts, so a kind taken from it always has at least one row.
 */
#include "tables/activity_shows.h"

REGISTER(activity_template_5Loader);
REGISTER(activity_template_51Loader);
REGISTER(activity_template_56Loader);
REGISTER(activity_template_58Loader);
REGISTER(activity_template_59Loader);

std::vector<Row<KindRow>> activity_template_51Loader::GetActivityRows(int kind) const {
  std::vector<Row<KindRow>> rows;
  for (const KindRow& row : rows_)
    if (row.activityType() == kind) rows.push_back(&row);
  if (rows.empty()) LogInfo("无法找到对应类型的活动，type == " + std::to_string(kind));
  return rows;
}
// Kinds keep the order in which they first appear; the activity's ID plays no role.
std::vector<int> activity_template_51Loader::GetSamllActivityType(int) const {
  std::vector<int> kinds;
  for (const KindRow& row : rows_)
    if (std::ranges::find(kinds, row.activityType()) == kinds.end()) kinds.push_back(row.activityType());
  return kinds;
}

int activity_template_59Loader::GetIDByName(std::string_view name) const {
  for (auto& [id, part] : byId_.Entries())
    if (part->name == name) return id;
  return 0;
}
