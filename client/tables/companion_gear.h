#pragma once
#include "base/enum_names.h"
#include "tables/equipment.h"

// The equipment of mounts and allies: kinds of pieces, and the place of each.
ENUM(MountEquipType, MountNecklace = 1, MountCloth, MountSaddle, MountFoot);
ENUM(BeautyEquipType, BeautyCloth = 1, BeautyHat, BeautyTrousers, BeautyShoe);

// Returns the place of a piece among those of `Kind`, or 0 if it is of another kind.
template <class Kind>
int GetEquipPos(int equipment) {
  auto row = FindPiece(equipment);
  const auto kind = row && row->Script == "Equipment" ? ValueOf<Kind>(row->EquipType) : std::nullopt;
  return kind ? int(*kind) : 0;
}

// The equipment of beasts: a place for each kind, and what a piece there gains with its level.
ENUM(BeastEquipType, Anihorn = 1, Anieye, Anitooth, Anipaw, Anishell);
struct BeastEquipPropCfg {
  FIELD(int, ID);                // the place
  FIELD(std::string, AddProp);   // a formula with "GodBeastEquipmentLevel"
  FIELD(std::string, NeedExp);
};
class BeastEquipPropCfgLoader : public LoaderOf<BeastEquipPropCfg, "beast_equip_prop_cfg"> {};
