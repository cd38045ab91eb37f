#include "tables/mounts.h"

REGISTER(MountAttributeCfgLoader);
REGISTER(MountSkinCfgLoader);

int MountSkinCfgLoader::ConfigByModelName(int model) const {
  for (auto& [id, row] : GetData()) if (row.ModelName == std::to_string(model)) return id;
  return 0;
}
