#include "tables/runes.h"

REGISTER(RuneMainCfgLoader);

std::vector<int64_t> RuneMainCfgLoader::GetPropList(const RuneMainCfg& row) {
  std::vector<int64_t> properties{row.AddProp0};
  if (row.AddProp1 != 0) properties.push_back(row.AddProp1);
  return properties;
}
