/*
 * Registers the loader of equipment rows and unpacks the skin text of each row.
 */
#include "features/equipment/equip_tables.h"

REGISTER(EquipMainCfgLoader);

void EquipMainCfgLoader::ReadRow(EquipMainCfg& row) {
  // For example, "1,a;2,b" stores a under 1 and b under 2. An entry without a comma is skipped,
  // and a repeated number keeps its last value.
  for (std::string_view entry : Split(row.ClothSkinID, ';'))
    if (auto parts = Split(entry, ','); parts.size() > 1) row.ClothSkins[ParseInt(parts[0])] = parts[1];
  LoaderOf::ReadRow(row);
}
