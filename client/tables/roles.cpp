/*
 * Finds a kind of player character by profession, style or skeleton; the three lookups share
 * FindFirst and differ only in their test.
 */
#include "tables/roles.h"

#include "base/text.h"

REGISTER(RoleKeyCfgLoader);
REGISTER(ChangeHeadCfgLoader);

template <class Fits>
Row<RoleKeyCfg> RoleKeyCfgLoader::FindFirst(Fits fits) const {
  // If several rows fit, the order of GetData decides, and null means that none did.
  for (auto& [id, row] : GetData())
    if (fits(row)) return &row;
  return nullptr;
}
Row<RoleKeyCfg> RoleKeyCfgLoader::GetConfigByProf(int profession, int sex) const {
  return FindFirst([&](const RoleKeyCfg& row) { return row.Prof == profession && row.Sex == sex; });
}
Row<RoleKeyCfg> RoleKeyCfgLoader::GetConfigByFaction(int style, int sex) const {
  return FindFirst([&](const RoleKeyCfg& row) { return row.TricksID == style && row.Sex == sex; });
}
Row<RoleKeyCfg> RoleKeyCfgLoader::GetConfigByShowBone(std::string_view skeleton) const {
  return FindFirst([&](const RoleKeyCfg& row) { return row.ShowBone == skeleton; });
}
