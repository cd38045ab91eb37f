/*
 * Registers the tables for the login, selects the channel classes of a platform, and sorts parts
 * of names into two lists from which random names are drawn.
 */
#include "tables/login.h"

#include "platform/device/random.h"

REGISTER(PlatformCfgLoader);
REGISTER(AdjustCfgLoader);
REGISTER(LocationCfgLoader);
REGISTER(RoleRandomNameCfgLoader);
REGISTER(FigureSelectLoader);

std::vector<Row<platform_config>> PlatformCfgLoader::GetInfoByType(std::string_view type) const {
  std::vector<Row<platform_config>> found;
  for (auto& [position, row] : rows_.Entries())
    if (row.Type == type) found.push_back(&row);
  return found;
}

void RoleRandomNameCfgLoader::ReadRow(RoleRandomNameCfg& row) {
  const std::string id = std::to_string(row.ID);
  // The first digits of the ID choose the list: 151007 goes to the first parts, 152007 to the
  // second. Other rows are dropped.
  if (id.starts_with("151")) name_.push_back(std::move(row.Content));
  if (id.starts_with("152")) last_name_.push_back(std::move(row.Content));
}

std::string RoleRandomNameCfgLoader::Draw(const std::vector<std::string>& parts) {
  // Without this check an empty list would be indexed; now that part of the name is just empty.
  return parts.empty() ? "" : parts[size_t(Random::Game().Int(0, int(parts.size())))];
}
