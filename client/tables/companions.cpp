/*
 * Splits the comma-separated skill texts of each companion into arrays, and finds companions by
 * type or by model number with scans through the whole table.
 */
#include "tables/companions.h"

#include "base/text.h"

REGISTER(CommonModelCfgLoader);

void CommonModelCfg::Init() {
  for (std::string_view skill : SplitList(SkillBag, ',')) skillBagArray.emplace_back(skill);
  for (std::string_view skill : SplitList(ActiveSkillBag, ',')) activeSkillBagArray.emplace_back(skill);
}

CommonModelCfgLoader::Rows CommonModelCfgLoader::OfType(int type) const {
  Rows rows;
  for (auto& [id, row] : GetData())
    if (row.NPCType == type) rows.push_back(&row);
  return rows;
}
int CommonModelCfgLoader::ConfigByModelName(int model) const {
  // The number is compared as text: 7 matches "7" but not "007".
  for (auto& [id, row] : GetData())
    if (row.ModelName == std::to_string(model)) return id;
  return 0;
}
