#pragma once  // To know the value of a piece of equipment, and where it is worn: GradeOf, ScoreOf, PlaceToWear
#include "net/net_object.h"
#include "tables/equipment.h"
#include "things/worn_things.h"

inline int PlaceToWear(const Ref<NetObject>& piece) {
  return GameItemUtil::GetIDforEquipType(piece->Get(prop::EquipType));
}
inline int WeaponTypeOf(const Ref<NetObject>& piece) { return piece->Get(prop::WeaponType); }
// Of this piece, sent by the server.
inline int GradeOf(const Ref<NetObject>& piece) { return piece->Get(prop::Grade); }
inline int ScoreOf(const Ref<NetObject>& piece) {  // of its kind, from the table
  const Row<EquipMainCfg> row = FindPiece(piece->ConfigID());
  return row ? row->EquipScore : 0;
}
