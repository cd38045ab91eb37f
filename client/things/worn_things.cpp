/*
 * Sorts pieces of equipment into kinds, checks whether one may be used up, and sends the request
 * that takes one off. The kind comes from the table: FindPiece looks up the config id, and PlaceIn
 * searches for the resulting EquipType in a list of names. EquipJudge and CanEquipEat need the
 * object itself, because gems, suit level and rerolled lines belong to the single piece. No state
 * is kept between calls.
 */
#include "things/worn_things.h"

#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "records/equipment.h"
#include "records/things.h"
#include "records/wardrobe.h"
#include "tables/equipment.h"
#include "things/bag_requests.h"

namespace GameItemUtil {
static std::string KindOf(int equipment) {
  auto row = FindPiece(equipment);
  return row ? row->EquipType : "";
}

// True means that the request has been sent, not that the piece is in the bag already.
bool PutDownEquip(const Ref<NetObject>& equipment) {
  Ref<NetView> weapons = NetObjectManager::GetView(VIEW_ID_WEAPON_BOX);
  // Slots count from 1, so an index above 0 means that the piece lies in the weapon box; otherwise
  // it is moved as a worn one.
  const bool isKept = weapons && weapons->IndexOf(equipment) > 0;
  const int free = BagRequests::FreePlace(VIEW_ID_EQUIP_BAG);
  if (free < 0) return LogWarning("没有找到正确的空位置"), false;
  Send(MoveThing{
      .from = isKept ? VIEW_ID_WEAPON_BOX : VIEW_ID_EQUIP, .thing = equipment, .to = VIEW_ID_EQUIP_BAG, .place = free});
  return true;
}
int GetIDforEquipType(std::string_view type) {
  auto row = ConfigManager::Get<EquipBoxLoader>()->GetConfigInfo(type);
  return row ? row->Pos : 0;
}
bool EquipJudge(const Ref<NetObject>& equipment) {
  for (const char* gem : {"Jewel0", "Jewel1", "Jewel2", "Jewel3"})
    if (equipment->GetPropInt(gem) > 0) return true;
  return false;
}

bool CanEquipEat(const Ref<NetObject>& equipment) {
  const Row<EquipMainCfg> row = FindPiece(equipment->ConfigID());
  // The suit level counts only together with a SuitID above 1: a piece with SuitID 1 and level 3
  // is not held back by this.
  const bool isOfSuit = row && row->SuitID > 1 && equipment->Get(prop::SuitLevel) > 0;
  // A piece without a row in the table can't be used up.
  return row && !isOfSuit && !EquipJudge(equipment) && WashedLines::Of(equipment).Count() == 0;
}

// The order of `kinds` is part of the result: "Anitooth" is third in the list of GetBeastEquipPos
// and gives 3. Counting from 1 leaves 0 for a kind that is not in the list, which the yes-or-no
// callers test with > 0.
static int PlaceIn(std::initializer_list<std::string_view> kinds, int equipment) {  // from 1
  const std::string kind = KindOf(equipment);
  auto found = std::ranges::find(kinds, kind);
  return found == kinds.end() ? 0 : int(found - kinds.begin()) + 1;
}
int GetBeastEquipPos(int equipment) {
  return PlaceIn({"Anihorn", "Anieye", "Anitooth", "Anipaw", "Anishell"}, equipment);
}
bool IsFashion(int equipment) {
  return PlaceIn({"FashionWeapon", "FashionCloth", "FashionFoot", "FashionWing"}, equipment) > 0;
}
bool IsLooseMaterial(int equipment) { return PlaceIn({"FashionMaterial", "BeastMaterial"}, equipment) > 0; }
bool IsPlayerEquip(int equipment) {
  return PlaceIn({"Weapon", "Armguards", "Hat", "Cloth", "Belt", "Trousers", "Shoe", "Necklace", "Earrings", "Ring",
                     "Wing", "Spirit"},
             equipment) > 0;
}
int GetActiveNumByFashionId(int fashion) { return Fashions::Find(MainPlayer(), fashion)->times; }
}  // namespace GameItemUtil
