#include "tables/properties.h"

REGISTER(RolePropCfgLoader);
REGISTER(FightCapacityCfgLoader);

void RolePropCfgLoader::ReadRow(RolePropCfg& row) {
  byId_.Set(row.ID, row);
  LoaderOf::ReadRow(row);
}
int RolePropCfgLoader::GetConfig(std::string_view property) const {
  auto row = rows_.Find(property);
  return row ? row->IsPercent : 0;
}
