#pragma once  // To know how good a piece of equipment is, and where it is worn: GradeOf, ScoreOf, PlaceToWear
#include "net/net_object.h"
#include "tables/equipment.h"
#include "things/worn_things.h"

inline int PlaceToWear(const Ref<NetObject>& piece) {
  return GameItemUtil::GetIDforEquipType(piece->Get(prop::EquipType));
}
inline int WeaponTypeOf(const Ref<NetObject>& piece) { return piece->Get(prop::WeaponType); }
inline int GradeOf(const Ref<NetObject>& piece) { return piece->Get(prop::Grade); }  // as the server tells it
inline int ScoreOf(const Ref<NetObject>& piece) {                                       // as the table has its kind
  const Row<EquipMainCfg> row = FindPiece(piece->ConfigID());
  return row ? row->EquipScore : 0;
}
