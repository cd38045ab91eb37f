/*
 * Puts a number on equipment, so that a piece can be weighed against what is worn. GradeOf rates
 * the bare piece, GradeWithItsWork adds what was put into it, and GradeAsWorn adds the suit power
 * that would be lost. WouldStrengthen compares a new piece by the second number with its rivals by
 * the third, so giving up a suit has to pay off.
 */
#include "things/gear_grade.h"

#include "net/net_object_manager.h"
#include "net/things_in.h"
#include "tables/equipment.h"
#include "tables/forge.h"
#include "tables/items.h"
#include "tables/property_texts.h"
#include "tables/suits.h"
#include "things/beside_bag.h"
#include "things/equip_check.h"
#include "things/gear_values.h"
#include "things/worn_things.h"

int GradeOf(const Ref<NetObject>& piece) {
  if (EquipCheck::HasRunOut(piece)) return 0;
  const int grade = piece->GetPropInt("Grade");
  // The piece's own grade wins; the score from the table is used only if that grade is 0 or less.
  Row<EquipMainCfg> row = grade > 0 ? nullptr : FindPiece(piece->ConfigID());
  return row ? row->EquipScore : grade;
}

double SmithyShareOf(const Ref<NetObject>& piece) {
  constexpr int hand = 1;
  const int place = GameItemUtil::GetIDforEquipType(piece->GetPropString("EquipType"));
  return place == hand ? 0 : SmithyShare(place, piece->GetPropInt("godw_lvl"), piece->GetPropInt("insp_level"));
}

static int64_t PowerInIt(const Ref<NetObject>& piece) {  // of its washed lines and gems
  Row<EquipMainCfg> row = FindPiece(piece->ConfigID());
  std::vector<int64_t> gems;
  for (const char* place : {"Jewel0", "Jewel1", "Jewel2", "Jewel3"})
    if (auto gem = GameItemUtil::GetItemMainCfg(piece->GetPropInt(place)))
      for (int64_t packed : {gem->AddProp0, gem->AddProp1, gem->AddProp2}) if (packed > 0) gems.push_back(packed);
  // FightPower includes the score from the table, so that is taken off: 1300 with a score of 1000
  // leaves 300. A negative rest counts as 0 below.
  const int64_t washed = row ? piece->GetPropLong("FightPower") - row->EquipScore : 0;
  return std::max<int64_t>(0, washed) + GameItemUtil::GetFightPowerByPropList(gems);
}
int GradeWithItsWork(const Ref<NetObject>& piece) {
  // The share raises only the grade, not the lines and gems: grade 1000, share 0.25 and power 300
  // give 1250 + 300 = 1550.
  return int(GradeOf(piece) * (1 + SmithyShareOf(piece))) + int(PowerInIt(piece));
}

static int64_t PowerOfSuit(const Ref<NetObject>& worn) {  // that ends without it
  Row<EquipMainCfg> row = FindPiece(worn->ConfigID());
  const int level = worn->GetPropInt("SuitLevel");
  auto bonuses =
      row && row->SuitID > 0 ? ConfigManager::Get<EquipSuitCfgLoader>()->GetConfig(row->SuitID, level) : nullptr;
  if (!bonuses) return 0;
  int pieces = 0;
  for (auto& other : ThingsIn(VIEW_ID_EQUIP)) {
    Row<EquipMainCfg> its = FindPiece(other->ConfigID());
    pieces += its && its->SuitID == row->SuitID && other->GetPropInt("SuitLevel") == level;
  }
  int64_t power = 0;
  // Taking off one piece ends only the bonus for exactly the present number. With 4 pieces worn,
  // the bonus for 4 is lost and the one for 2 stays; with 3 worn and no bonus for 3, nothing is
  // lost.
  for (const EquipSuit& bonus : *bonuses)
    if (bonus.SuitCount == pieces) power += GameItemUtil::GetFightPowerByPropList(bonus.Props());
  return power;
}
int GradeAsWorn(const Ref<NetObject>& worn) { return GradeWithItsWork(worn) + int(PowerOfSuit(worn)); }

bool WouldStrengthen(const Ref<NetObject>& piece) {
  const int grade = GradeWithItsWork(piece);
  // A tie is not enough to strengthen him, but without any rival the answer is true.
  return std::ranges::none_of(
      EquipCheck::Rivals(piece), [grade](const Ref<NetObject>& worn) { return GradeAsWorn(worn) >= grade; });
}
bool IsBetterThanWorn(const Ref<NetObject>& thing) {
  auto row = FindPiece(thing->ConfigID());
  if (!row || !GameItemUtil::IsPlayerEquip(row->ID) || !IsForProfession(row->Prof, MainPlayer()->GetPropInt("Prof")))
    return false;
  return WouldStrengthen(thing) && (thing->GetPropLong("EnableTime") <= 0 || EquipCheck::WornRival(thing));
}
bool HasAsGoodUnworn(const Ref<NetObject>& piece) {
  const auto isAsGood = [&](const Ref<NetObject>& other) {
    return PlaceToWear(other) == PlaceToWear(piece) && WeaponTypeOf(other) == WeaponTypeOf(piece) && other != piece &&
        EquipCheck::CanWear(other) && GradeWithItsWork(other) >= GradeWithItsWork(piece);
  };
  return std::ranges::any_of(ThingsIn(VIEW_ID_EQUIP_BAG), isAsGood) ||
      std::ranges::any_of(BesideBag::All(), isAsGood);
}
Ref<NetObject> BetterInBag(const Ref<NetObject>& worn) {
  // Returns the first piece that fits in the order of the bag, which need not be the best one.
  for (auto& piece : ThingsIn(VIEW_ID_EQUIP_BAG))
    if (EquipCheck::WornRival(piece) == worn && EquipCheck::CanWear(piece) && IsBetterThanWorn(piece)) return piece;
  return nullptr;
}
