#include "tables/companions.h"

REGISTER(CommonModelCfgLoader);
REGISTER(DragonMainCfgLoader);

CommonModelCfgLoader::Rows CommonModelCfgLoader::OfType(int type) const {
  Rows rows;
  for (auto& [id, row] : GetData()) if (row.NPCType == type) rows.push_back(&row);
  return rows;
}
int CommonModelCfgLoader::ConfigByModelName(int model) const {
  for (auto& [id, row] : GetData()) if (row.ModelName == std::to_string(model)) return id;
  return 0;
}
