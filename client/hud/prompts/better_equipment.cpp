/*
 * Judges a piece of equipment against the player and against the worn piece it would replace.
 * Profession, points, rank and level decide whether it can be worn, and the grade decides whether
 * it is better, unless the worn piece has run out. IsBetter, IsSpare and IsComparable all find
 * their rival through WornLike.
 */
#include "hud/prompts/better_equipment.h"

#include "net/net_object_manager.h"
#include "net/server_time_manager.h"
#include "things/equip_check.h"
#include "things/gear_values.h"

Row<EquipMainCfg> BetterEquipment::RowOf(const Ref<NetObject>& piece) {
  return piece ? FindPiece(piece->ConfigID()) : nullptr;
}

bool BetterEquipment::IsForPlayer(const Ref<NetObject>& piece) {
  constexpr int forAll = 99;
  Row<EquipMainCfg> row = RowOf(piece);
  return row && (row->Prof == forAll || row->Prof == MainPlayer()->Get(prop::Prof));
}

Equip_Type BetterEquipment::ButtonFor(const Ref<NetObject>& piece) {
  Row<EquipMainCfg> row = RowOf(piece);
  // The test of row must stay before row->NeedLevel; a piece without a row ends as See.
  const bool mayWear = EquipCheck::MissingPoints(piece) == 0 &&
      MainPlayer()->Get(prop::TransferProfessionLevel) >= piece->GetPropInt("ProfRank") && row &&
      MainPlayer()->Get(prop::Level) >= row->NeedLevel;
  return mayWear ? Equip_Type::Wear : Equip_Type::See;
}

Ref<NetObject> BetterEquipment::WornLike(const Ref<NetObject>& piece) { return EquipCheck::WornRival(piece); }
bool BetterEquipment::IsComparable(const Ref<NetObject>& piece) { return GradeOf(piece) > 0 || !WornLike(piece); }
bool BetterEquipment::IsBetter(const Ref<NetObject>& piece) {
  if (!GameItemUtil::IsPlayerEquip(piece->ConfigID())) return false;
  const Ref<NetObject> worn = WornLike(piece);
  const int64_t ends = worn ? worn->Get(prop::EnableTime) : 0;
  // An EnableTime of 0 means no end. With an end at 5000, the piece is over from server time 5000
  // on, and then even a lower grade is better.
  const bool isOver = ends > 0 && ends <= ServerTimeManager::GetServerTime();
  return !worn || isOver || GradeOf(worn) < GradeOf(piece);
}
bool BetterEquipment::IsSpare(const Ref<NetObject>& piece) {
  const Ref<NetObject> worn = WornLike(piece);
  return worn && worn->Get(prop::EnableTime) <= 0 && !IsBetter(piece);
}
