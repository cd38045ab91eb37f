#include "tables/equipment.h"

REGISTER(EquipMainCfgLoader);
REGISTER(EquipBoxLoader);

std::string EquipBoxLoader::GetEquipTypeString(int pos) const {
  for (auto& [type, row] : GetData())
    if (row.Pos == pos) return type;
  return "";
}

void EquipMainCfgLoader::ReadRow(EquipMainCfg& row) {
  for (std::string_view entry : Split(row.ClothSkinID, ';'))
    if (auto parts = Split(entry, ','); parts.size() > 1) row.ClothSkins[ParseInt(parts[0])] = parts[1];
  const int id = row.ID;
  LoaderOf::ReadRow(row);
  const Row<EquipMainCfg> kept = rows_.Find(id);
  auto& rows = byType_[kept->EquipType];
  if (std::ranges::find(rows, kept) == rows.end()) rows.push_back(kept);
}

Row<EquipMainCfg> EquipMainCfgLoader::GetMaxWeaponByWeaponType(int weaponType) const {
  Row<EquipMainCfg> last;
  FindIn("Weapon", [&](const EquipMainCfg& row) { return row.WeaponType == weaponType && (last = &row, false); });
  return last;
}
Row<EquipMainCfg> EquipMainCfgLoader::GetWingCfgByRankAndProf(int rank, int prof) const {
  return FindIn("Wing", [&](const EquipMainCfg& row) {
    return row.IsAddTime != 1 && row.CanTrade == 1 && row.Rank == rank && row.Prof == prof;
  });
}
Row<EquipMainCfg> EquipMainCfgLoader::GetAccCfg(int itemType, int rank, int color, int star) const {
  for (auto& [type, rows] : byType_.Entries())
    for (const Row<EquipMainCfg>& row : rows)
      if (row->ItemType == itemType && (itemType == 9 || itemType == 10) && row->Rank == rank && row->Color == color &&
          row->Star == star)
        return row;
  return nullptr;
}
int EquipMainCfgLoader::GetMaxLengendPropColor(const EquipMainCfg& piece) {
  return piece.RedProp > 0 ? 5 : piece.OrangeProp > 0 ? 4 : piece.VioletProp > 0 ? 3 : piece.BlueProp > 0 ? 2 : 0;
}
