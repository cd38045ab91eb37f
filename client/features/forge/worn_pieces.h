#pragma once
#include "tables/equipment.h"
#include "things/things.h"

// A worn piece that the forge can improve. The worn weapon may stand for the weapon box, and so for all of the player's
// weapons. Levels and gems then belong to the box, which looks like the best weapon.
struct WornPiece {
  int slot = 0;  // the equipment slot; 1 for every weapon
  Ref<NetObject> thing;  // the piece, or the best weapon for the box
  Ref<NetObject> owner;  // the object with the levels and gems: the box or the piece
  bool isBox = false;

  // Identifies the piece, also if the server takes another weapon from the box. All weapons share a slot, but there is
  // only one of each kind.
  std::pair<int, int> Key() const { return {slot, isBox ? 0 : Config()->WeaponType}; }
  Row<EquipMainCfg> Config() const { return FindPiece(thing->ConfigID()); }
  int WornID() const;  // the worn piece, even if `thing` is another weapon
  int Color() const { return thing->Get(prop::Color); }
  int Level() const;  // the level of the slot
  std::string Name() const;  // without a colour
  ItemLook Look() const;  // for the box without stars and rank
};

// The best weapon of the player by the property `by`, then by colour. If several are equal, the first counts. The
// server chooses in the same way, see BestAt.
Ref<NetObject> BestWeapon(const char* by);

// All worn pieces in the order of their slots. With `boxBy`, the weapon box replaces the weapon, and shows the best one
// by that property.
std::vector<WornPiece> WornPieces(const char* boxBy);

std::string Colored(const std::string& text, int color);
