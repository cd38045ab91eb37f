/*
 * Groups red points by panel while the table is read, and splits the panels of each ChangeStrong
 * row into words.
 */
#include "tables/red_points.h"

#include "base/text.h"

REGISTER(RedPointCfgLoader);
REGISTER(ChangeStrongLoader);

void RedPointCfgLoader::ReadRow(RedPointCfg& row) {
  byPanel_[row.Panel].push_back(row.ID);
  LoaderOf::ReadRow(row);
}
std::vector<int> RedPointCfgLoader::GetRedPointPanelDic(std::string_view panel) const {
  auto ids = byPanel_.Find(panel);
  return ids ? *ids : std::vector<int>();
}

void ChangeStrong::Init() {
  // "ForgePanel_2,BagPanel" becomes {"ForgePanel", "2"} and {"BagPanel"}, with a panelsLength of
  // 2.
  for (std::string_view panel : SplitList(Panel, ',')) {
    auto& words = panelArgss.emplace_back();
    for (std::string_view word : Split(panel, '_')) words.emplace_back(word);
  }
  panelsLength = int(panelArgss.size());
}
