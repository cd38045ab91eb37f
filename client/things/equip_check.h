#pragma once  // To know whether the player can wear a piece, and what it would replace: EquipCheck::CanWear
// To put on a piece of equipment: EquipCheck::Wear
#include "base/callback.h"
#include "net/net_view.h"
#include "tables/things.h"

// Checks and puts on equipment of the player.
//
//   SetActive(ui.mayWear, EquipCheck::CanWear(piece));
//   Ref<NetObject> worn = EquipCheck::WornRival(piece);  // none: nothing is worn there
//   EquipCheck::Wear(piece);                             // shows what is missing, and offers to spend free points
//
// Questions to the player are about this very piece. If it has left the bag before the answer, nothing happens.
class EquipCheck {
 public:
  static int Missing(int need);  // how much the player lacks of NeedProp0 or NeedProp1
  static int MissingPoints(const Ref<NetObject>& piece);  // for both properties together
  static bool CanWear(const Ref<NetObject>& piece);  // true if the player's free points are enough for it
  // The piece that it would replace. For another kind of weapon than the present one, that is a piece of the weapon
  // box.
  static Ref<NetObject> WornRival(const Ref<NetObject>& piece);
  // The worn piece of the same kind. Weapons are also found in the weapon box. The first container comes first.
  static Ref<NetObject> WornLike(const Ref<NetObject>& piece,
      std::initializer_list<E_VIEW_ID_DEF> containers = {VIEW_ID_EQUIP, VIEW_ID_WEAPON_BOX});

  // Bag and prompt ask the same questions, but a weapon replaces different pieces.
  enum class From { Bag, Prompt };
  static void Wear(const Ref<NetObject>& piece, From from = From::Bag);
  static void PutOn(const Ref<NetObject>& piece);  // without questions
};
