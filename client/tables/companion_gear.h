#pragma once
#include "base/enum_names.h"
#include "tables/equipment.h"

// What mounts and allies wear. The kinds of pieces, with the places where each is worn.
ENUM(MountEquipType, MountNecklace = 1, MountCloth, MountSaddle, MountFoot);
ENUM(BeautyEquipType, BeautyCloth = 1, BeautyHat, BeautyTrousers, BeautyShoe);

// The place of a piece among those of `Kind`; 0: it isn't one of them.
template <class Kind>
int GetEquipPos(int equipment) {
  auto row = FindPiece(equipment);
  const auto kind = row && row->Script == "Equipment" ? ValueOf<Kind>(row->EquipType) : std::nullopt;
  return kind ? int(*kind) : 0;
}

// What god-beasts wear: a place each, and what a piece there gains with its level.
ENUM(BeastEquipType, Anihorn = 1, Anieye, Anitooth, Anipaw, Anishell);
struct BeastEquipPropCfg {
  FIELD(int, ID);                // the place
  FIELD(std::string, AddProp);   // a formula over "GodBeastEquipmentLevel"
  FIELD(std::string, NeedExp);
};
class BeastEquipPropCfgLoader : public LoaderOf<BeastEquipPropCfg, "beast_equip_prop_cfg"> {};
