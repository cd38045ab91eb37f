#pragma once  // To know whether the player can wear a piece of equipment, what it would replace, what he lacks for it; to put it on: EquipCheck
#include "base/callback.h"
#include "net/net_view.h"
#include "tables/things.h"

// Whether the player can wear a piece of equipment, what it would replace, and putting it on.
//
//   SetActive(ui.mayWear, EquipCheck::CanWear(piece));
//   Ref<NetObject> worn = EquipCheck::WornRival(piece);  // none: nothing is worn there
//   EquipCheck::Wear(piece);                             // says what is in the way,
//                                                        // and offers to spend points that are missing
//
// Whatever a question asks, its answer means the piece that it was asked for; if that has left the bag, nothing
// happens.
class EquipCheck {
 public:
  static int Missing(int need);  // how much the player lacks of NeedProp0 or NeedProp1
  static int MissingPoints(const Ref<NetObject>& piece);  // of both
  static bool CanWear(const Ref<NetObject>& piece);  // when he spends his free points for it
  // What he wears in its place; for a weapon of another kind than the one in hand that of the weapon box.
  static Ref<NetObject> WornRival(const Ref<NetObject>& piece);
  // Of its kind, weapons also out of the weapon box. Of two weapons of a kind that of the first container.
  static Ref<NetObject> WornLike(const Ref<NetObject>& piece,
      std::initializer_list<E_VIEW_ID_DEF> containers = {VIEW_ID_EQUIP, VIEW_ID_WEAPON_BOX});

  // Bag and prompt ask in the same words, but differ in what a weapon replaces.
  enum class From { Bag, Prompt };
  static void Wear(const Ref<NetObject>& piece, From from = From::Bag);
  static void PutOn(const Ref<NetObject>& piece);  // at once
};
