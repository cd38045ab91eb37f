#include "tables/territory.h"

REGISTER(TerritoryCampCfgLoader);

Row<TerritoryCampCfg> TerritoryCampCfgLoader::GetConfigByCampID(int camp) const {
  auto row = GetConfig(camp);
  if (!row) LogInfo(Format("no camp:{0}", {camp}));
  return row;
}
