/*
 * Reads the equipment table and builds its indexes along the way, so that lookups by type, weapon
 * kind, wings or accessory need no scan. The indexes hold pointers to stored rows, which is why
 * ReadRow first stores a row and then indexes it.
 */
#include "tables/equipment.h"

REGISTER(EquipMainCfgLoader);
REGISTER(EquipBoxLoader);

std::string EquipBoxLoader::GetEquipTypeString(int pos) const {
  std::string last;
  for (auto& [type, row] : GetData())
    if (row.Pos == pos) last = type;
  return last;
}

void EquipMainCfgLoader::ReadRow(EquipMainCfg& row) {
  // "1,body_a;0,body_b" gives ClothSkins[1] = "body_a" and ClothSkins[0] = "body_b"; entries
  // without a comma are skipped.
  for (std::string_view entry : Split(row.ClothSkinID, ';'))
    if (auto parts = Split(entry, ','); parts.size() > 1) row.ClothSkins[ParseInt(parts[0])] = parts[1];
  const int id = row.ID;
  // For a repeated ID, the list by type is redirected to a copy of the earlier row before the new
  // row takes its place. The copies are in a deque because adding at its end leaves pointers to
  // its elements valid.
  if (const Row<EquipMainCfg> before = rows_.Find(id))
    std::ranges::replace(
        byType_[before->EquipType], before, Row<EquipMainCfg>(&std::as_const(replaced_.emplace_back(*before))));
  LoaderOf::ReadRow(row);
  // From here on the stored row is used, since the indexes need an address that outlasts `row`.
  const Row<EquipMainCfg> kept = rows_.Find(id);
  byType_[kept->EquipType].push_back(kept);
  // Assignment lets later weapons replace earlier ones of the same kind, unlike `add` below, which
  // throws.
  if (kept->EquipType == "Weapon") weapons_[kept->WeaponType] = kept;
  const auto add = [&](auto& index, auto key) {  // a duplicate ends the reading of the table
    if (!index.emplace(key, kept).second) throw DuplicateKey();
  };
  if (kept->EquipType == "Wing" && kept->IsAddTime != 1 && kept->CanTrade == 1)
    add(wings_, std::pair(kept->Rank, kept->Prof));
  if (kept->ItemType == 9 || kept->ItemType == 10)
    add(accessories_, std::array{kept->ItemType, kept->Rank, kept->Color, kept->Star});
}

static Row<EquipMainCfg> FindIn(const auto& index, const auto& key) {
  // Uses find() because operator[] would insert missing keys and doesn't work on a const map.
  const auto found = index.find(key);
  return found == index.end() ? nullptr : found->second;
}
Row<EquipMainCfg> EquipMainCfgLoader::GetMaxWeaponByWeaponType(int weaponType) const {
  return FindIn(weapons_, weaponType);
}
Row<EquipMainCfg> EquipMainCfgLoader::GetWingCfgByRankAndProf(int rank, int prof) const {
  return FindIn(wings_, std::pair(rank, prof));
}
Row<EquipMainCfg> EquipMainCfgLoader::GetAccCfg(int itemType, int rank, int color, int star) const {
  return FindIn(accessories_, std::array{itemType, rank, color, star});
}
int EquipMainCfgLoader::GetMaxLengendPropColor(const EquipMainCfg& piece) {
  // Tests the best colour first: a piece with both BlueProp and OrangeProp above 0 gives 4.
  return piece.RedProp > 0 ? 5 : piece.OrangeProp > 0 ? 4 : piece.VioletProp > 0 ? 3 : piece.BlueProp > 0 ? 2 : 0;
}
