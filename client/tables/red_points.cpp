#include "tables/red_points.h"

REGISTER(RedPointCfgLoader);

void RedPointCfgLoader::ReadRow(RedPointCfg& row) {
  byPanel_[row.Panel].push_back(row.ID);
  LoaderOf::ReadRow(row);
}
std::vector<int> RedPointCfgLoader::GetRedPointPanelDic(std::string_view panel) const {
  auto ids = byPanel_.Find(panel);
  return ids ? *ids : std::vector<int>();
}
