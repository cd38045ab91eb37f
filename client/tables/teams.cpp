/*
 * Groups the goals of teams by name while the table loads, and finds them by event or group.
 */
#include "tables/teams.h"

#include "core/config/system_cfg.h"

REGISTER(GameTargetLoader);

size_t FullTeam() { return size_t(ParseInt(SystemValue("team", "max_member_counts"))); }

using NamedGroup = std::pair<std::string, GameTargetLoader::Group>;

void GameTargetLoader::ReadRow(GameTargetData& row) {
  const int event = row.EventID;
  // Event and name are copied first, so that nothing is read from the row after the base has taken
  // it.
  const std::string name = row.Name;
  // Asked before the base stores the row, since the event would be found afterwards in any case.
  // It keeps a repeated event from being listed twice.
  const bool isNew = !rows_.Find(event);
  LoaderOf::ReadRow(row);
  auto group = std::ranges::find(groups_, name, &NamedGroup::first);
  if (group == groups_.end()) group = groups_.insert(groups_.end(), {name, {}});
  if (isNew) group->second.push_back(rows_.Find(event));
}
const GameTargetLoader::Group* GameTargetLoader::GetTargetList(std::string_view name) const {
  auto group = std::ranges::find(groups_, name, &NamedGroup::first);
  return group == groups_.end() ? nullptr : &group->second;
}
std::string GameTargetLoader::GetTargetName(int event) const {
  auto row = GetTagetData(event);
  return !row ? "" : row->SubName.empty() ? row->Name : row->SubName;
}
