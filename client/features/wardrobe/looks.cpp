/*
 * Gathers, for a wardrobe tab, the config IDs of the looks that exist and of those the player has,
 * and finds one look's photo, colour and power in the config tables. Looks::Of picks the builder
 * for the tab, and the builder combines config tables, bag contents and the player's records.
 * Nothing is cached: a Looks is a snapshot, so callers need a new one after the player gains
 * something.
 */
#include "features/wardrobe/looks.h"

#include "kits/companions/companion.h"
#include "kits/wardrobe/fashion.h"
#include "net/net_object_manager.h"
#include "net/things_in.h"
#include "records/mounts.h"
#include "tables/mounts.h"
#include "tables/property_texts.h"

static Looks Mounts() {
  constexpr int notShown = 20401099;
  Looks looks;
  auto table = ConfigManager::Get<MountAttributeCfgLoader>();
  Ref<NetObject> own = NetObjectManager::GetNetObject(VIEW_ID_MOUNT_BOX, 1);
  // Without a mount in the box the row is null, and the loop below then adds no mount to the owned
  // ones.
  auto row = own ? table->GetConfig(own->ConfigID()) : nullptr;
  for (int mount : table->GetAllID()) {
    if (mount != notShown) looks.all.push_back(mount);
    // The one mount in the box stands for the lower colours too: if its row has Color 3, mounts of
    // Color 1 to 3 count as owned and Color 4 doesn't.
    if (row && table->GetConfig(mount)->Color <= row->Color) looks.owned.push_back(mount);
  }
  for (auto& [id, skin] : ConfigManager::Get<MountSkinCfgLoader>()->GetData()) looks.all.push_back(id);
  for (const MountSkins& known : MountSkins::Of(MainPlayer()))
    if (known.skin > 0 && !looks.Owns(known.skin)) looks.owned.push_back(known.skin);
  return looks;
}
static Looks PiecesFor(std::string_view place) {
  Looks looks;
  for (auto& piece : Fashion::Catalogue(place)) looks.all.push_back(piece->ID);
  if (place == "FashionWing")
    for (auto& thing : ThingsIn({VIEW_ID_EQUIP_BAG, VIEW_ID_EQUIP}))
      if (const std::string type = thing->Get(prop::EquipType); type == "Wing" || type == "FashionWing")
        looks.owned.push_back(thing->ConfigID());
  // An ID can be in owned twice, as a thing and as a record, so the size of owned doesn't count
  // different looks.
  for (const Fashions& own : Fashions::Of(MainPlayer()))
    if (own.times > 0) looks.owned.push_back(own.fashion);
  return looks;
}
static bool IsWon(const Ref<NetObject>& companion) { return Companion(companion).level->UpgradeType > 1; }
static Looks Allies() {
  Looks looks;
  for (auto& ally : ThingsIn(VIEW_ID_PET_BAG)) {
    looks.all.push_back(ally->ConfigID());
    if (IsWon(ally)) looks.owned.push_back(ally->ConfigID());
  }
  return looks;
}
static Looks Pets() {
  constexpr int notShown = 1000;
  Looks looks;
  for (auto& row : ConfigManager::Get<CommonModelCfgLoader>()->GetPet())
    if (row->ID != notShown) looks.all.push_back(row->ID);
  for (auto& pet : ThingsIn(VIEW_ID_GROWTH_BOX))
    if (IsWon(pet)) looks.owned.push_back(pet->ConfigID());
  return looks;
}

Looks Looks::Of(SeletcType tab) {
  switch (tab) {
    case SeletcType::mount: return Mounts();
    case SeletcType::suit: return PiecesFor("FashionCloth");
    case SeletcType::wing: return PiecesFor("FashionWing");
    case SeletcType::weapon: return PiecesFor("FashionWeapon");
    case SeletcType::beauty: return Allies();
    case SeletcType::cat: return Pets();
  }
  return {};
}
int Looks::IndexOf(int look) const {
  auto found = std::ranges::find(all, look);
  return found == all.end() ? -1 : int(found - all.begin());
}

// The mount tab mixes mounts and skins in one list, so both tables are tried, skins first. An
// unknown ID gives an empty row with colour 0 and power 0.
LookRow FindLookRow(SeletcType tab, int look) {
  if (tab == SeletcType::mount) {
    if (auto skin = ConfigManager::Get<MountSkinCfgLoader>()->GetConfig(look))
      return {skin->Photo, skin->Color, skin->Activate};
    if (auto mount = ConfigManager::Get<MountAttributeCfgLoader>()->GetConfig(look))
      return {mount->Photo, mount->Color, mount->Activate};
  } else if (tab == SeletcType::beauty || tab == SeletcType::cat) {
    if (auto companion = ConfigManager::Get<CommonModelCfgLoader>()->GetConfig(look))
      return {companion->Photo, companion->color, companion->Activate};
  } else if (auto piece = FindPiece(look)) {
    return {piece->Photo, piece->Color, piece->Activate};
  }
  return {};
}
