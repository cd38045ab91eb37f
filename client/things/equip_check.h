#pragma once  // To know whether the player can wear a piece: EquipCheck::CanWear
// To know which piece it would replace: EquipCheck::WornRival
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
// If the player answers a question after the piece has left the bag, nothing happens.
class EquipCheck {
 public:
  static int Missing(int need);  // how much the player lacks of NeedProp0 or NeedProp1
  static int MissingPoints(const Ref<NetObject>& piece);  // for both properties together
  static bool CanWear(const Ref<NetObject>& piece);  // true if the player's free points are enough for it
  // Returns the piece that it would replace. A weapon of another kind than the worn one replaces a piece in the weapon
  // box.
  static Ref<NetObject> WornRival(const Ref<NetObject>& piece);
  // The worn piece of the same kind. Weapons are also found in the weapon box. The first container comes first.
  static Ref<NetObject> WornLike(const Ref<NetObject>& piece,
      std::initializer_list<E_VIEW_ID_DEF> containers = {VIEW_ID_EQUIP, VIEW_ID_WEAPON_BOX});

  // Where the player has chosen the piece. The prompt replaces another weapon than the bag, and checks less.
  enum class From { Bag, Prompt };
  static void Wear(const Ref<NetObject>& piece, From from = From::Bag);
  static void PutOn(const Ref<NetObject>& piece);  // without questions
};
