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
  auto row = own ? table->GetConfig(own->ConfigID()) : nullptr;
  for (int mount : table->GetAllID()) {
    if (mount != notShown) looks.all.push_back(mount);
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
  for (const Fashions& own : Fashions::Of(MainPlayer()))
    if (own.times > 0) looks.owned.push_back(own.fashion);
  return looks;
}
static Looks Allies() {
  Looks looks;
  for (auto& ally : ThingsIn({VIEW_ID_PET_BOX, VIEW_ID_PET_BAG})) {
    looks.all.push_back(ally->ConfigID());
    if (Companion(ally).IsActive()) looks.owned.push_back(ally->ConfigID());
  }
  return looks;
}
static Looks Pets() {
  constexpr int notShown = 1000;
  Looks looks;
  for (auto& row : ConfigManager::Get<CommonModelCfgLoader>()->GetPet())
    if (row->ID != notShown) looks.all.push_back(row->ID);
  for (auto& pet : ThingsIn(VIEW_ID_GROWTH_BOX))
    if (Companion(pet).IsActive()) looks.owned.push_back(pet->ConfigID());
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

LookRow FindLookRow(SeletcType tab, int look) {
  auto rowOf = [look](const auto& row, int color, const std::vector<int64_t>& gains) {
    return LookRow{{.thing = look, .photo = row->Photo, .color = color}, GameItemUtil::GetFightPowerByPropList(gains)};
  };
  auto added = [](const auto& row) { return std::vector<int64_t>{row->AddProp0, row->AddProp1, row->AddProp2}; };
  if (tab == SeletcType::mount) {
    if (auto skin = ConfigManager::Get<MountSkinCfgLoader>()->GetConfig(look))
      return rowOf(skin, skin->Color, added(skin));
    if (auto mount = ConfigManager::Get<MountAttributeCfgLoader>()->GetConfig(look))
      return rowOf(mount, mount->Color, added(mount));
  } else if (tab == SeletcType::beauty || tab == SeletcType::cat) {
    if (auto companion = ConfigManager::Get<CommonModelCfgLoader>()->GetConfig(look))
      return rowOf(companion, companion->color, Companion(NetObjectManager::CreateClientObject(look)).Gains());
  } else if (auto piece = FindPiece(look)) {
    return {FindLook(look), piece->Activate};
  }
  return {};
}
