#include "tables/equipment.h"

REGISTER(EquipMainCfgLoader);
REGISTER(EquipBoxLoader);

std::string EquipBoxLoader::GetEquipTypeString(int pos) const {
  for (auto& [type, row] : GetData()) if (row.Pos == pos) return type;
  return "";
}

void EquipMainCfgLoader::ReadRow(EquipMainCfg& row) {
  for (std::string_view entry : Split(row.ClothSkinID, ';'))
    if (auto parts = Split(entry, ','); parts.size() > 1) row.ClothSkins[ParseInt(parts[0])] = parts[1];
  LoaderOf::ReadRow(row);
}
