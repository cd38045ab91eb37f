#pragma once
#include "tables/equipment.h"
#include "things/things.h"

// A piece that can be worked on at the forge. The weapon in hand may stand for all weapons of the player, the weapon
// box:
// what has been made of them belongs to the box, which looks like the best of them.
struct WornPiece {
  int slot = 0;           // where it is worn; 1 for every weapon
  Ref<NetObject> thing;   // what is worn there; for the box the best weapon, which counts
  Ref<NetObject> owner;   // what has its levels and gems: the box, or the thing
  bool isBox = false;
  int kept = 0;  // its place in the weapon box; 0: it is worn

  // What tells it apart: weapons share a place.
  std::pair<int, int> Key() const { return {slot, kept}; }
  Row<EquipMainCfg> Config() const { return FindPiece(thing->ConfigID()); }
  int WornID() const;  // what is worn there, also where the best weapon is shown
  int Color() const { return thing->Get(prop::Color); }
  int Level() const;         // of its place
  std::string Name() const;  // without a colour
  ItemLook Look() const;     // the box has neither stars nor a rank
};

// By one of its properties, then by its colour; of several the first one. The server asks
// BestAt for the same.
Ref<NetObject> BestWeapon(const char* by);

// All that is worn, place by place; the weapons as a box when `boxBy` names the property that the best one is found by.
std::vector<WornPiece> WornPieces(const char* boxBy);

std::string Colored(const std::string& text, int color);
