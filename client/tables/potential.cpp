/*
 * Picks the conversion rows for one profession by the property that increases; the results point
 * into the loader's table.
 */
#include "tables/potential.h"

REGISTER(RolePropertyConversionCfgLoader);

TableOf<std::string, Row<RolePropertyConversionCfg>> RolePropertyConversionCfgLoader::GetValueForPropId(
    int profession) const {
  TableOf<std::string, Row<RolePropertyConversionCfg>> rows;
  for (auto& [id, row] : GetData())
    if (row.Prof == 0 || row.Prof == profession) rows.Set(row.DesProp, &row);
  return rows;
}
