#include "hud/prompts/better_equipment.h"

#include "net/net_object_manager.h"
#include "tables/forge.h"
#include "tables/items.h"
#include "tables/property_texts.h"
#include "tables/suits.h"
#include "things/equip_check.h"
#include "things/things.h"
#include "things/worn_things.h"

Row<EquipMainCfg> BetterEquipment::RowOf(const Ref<NetObject>& piece) {
  return piece ? FindPiece(piece->ConfigID()) : nullptr;
}

bool BetterEquipment::IsForPlayer(const Ref<NetObject>& piece) {
  constexpr int forAll = 99;
  Row<EquipMainCfg> row = RowOf(piece);
  return row && (row->Prof == forAll || row->Prof == MainPlayer()->GetPropInt("Prof"));
}

Equip_Type BetterEquipment::TypeOf(const Ref<NetObject>& piece) {
  Row<EquipMainCfg> row = RowOf(piece);
  const bool mayWear = EquipCheck::MissingPoints(piece) == 0 &&
      MainPlayer()->GetPropInt("TransferProfessionLevel") >= piece->GetPropInt("ProfRank") && row &&
      MainPlayer()->GetPropInt("Level") >= row->NeedLevel;
  return mayWear ? Equip_Type::Wear : Equip_Type::See;
}

static int64_t PowerInIt(const Ref<NetObject>& worn) {  // of its washed lines and gems, which would stay behind
  Row<EquipMainCfg> row = BetterEquipment::RowOf(worn);
  std::vector<int64_t> gems;
  for (const char* place : {"Jewel0", "Jewel1", "Jewel2", "Jewel3"})
    if (auto gem = GameItemUtil::GetItemMainCfg(worn->GetPropInt(place)))
      for (int64_t packed : {gem->AddProp0, gem->AddProp1, gem->AddProp2}) if (packed > 0) gems.push_back(packed);
  const int64_t washed = row ? worn->GetPropLong("FightPower") - row->EquipScore : 0;
  return std::max<int64_t>(0, washed) + GameItemUtil::GetFightPowerByPropList(gems);
}
static int64_t PowerOfSuit(const Ref<NetObject>& worn) {  // that ends without it
  Row<EquipMainCfg> row = BetterEquipment::RowOf(worn);
  const int level = worn->GetPropInt("SuitLevel");
  auto bonuses =
      row && row->SuitID > 0 ? ConfigManager::Get<EquipSuitCfgLoader>()->GetConfig(row->SuitID, level) : nullptr;
  Ref<NetView> all = NetObjectManager::GetView(VIEW_ID_EQUIP);
  if (!bonuses || !all) return 0;
  int pieces = 0;
  all->EnumerateOcuppied([&](int, const Ref<NetObject>& other) {
    Row<EquipMainCfg> its = BetterEquipment::RowOf(other);
    pieces += its && its->SuitID == row->SuitID && other->GetPropInt("SuitLevel") == level;
    return true;
  });
  int64_t power = 0;
  for (const EquipSuit& bonus : *bonuses)
    if (bonus.SuitCount == pieces) power += GameItemUtil::GetFightPowerByPropList(bonus.Props());
  return power;
}
int BetterEquipment::GradeAsWorn(const Ref<NetObject>& worn) {
  constexpr int hand = 1;
  const int grade = worn->GetPropInt("Grade"),
            place = GameItemUtil::GetIDforEquipType(worn->GetPropString("EquipType"));
  const double share =
      place == hand ? 0 : SmithyShare(place, worn->GetPropInt("godw_lvl"), worn->GetPropInt("insp_level"));
  return int(grade * (1 + share)) + int(PowerInIt(worn) + PowerOfSuit(worn));
}

bool BetterEquipment::WouldWeaken(const Ref<NetObject>& piece) {
  const int grade = piece->GetPropInt("Grade");
  return std::ranges::any_of(
      EquipCheck::Rivals(piece), [grade](const Ref<NetObject>& rival) { return GradeAsWorn(rival) >= grade; });
}
