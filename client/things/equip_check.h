#pragma once  // To know whether the player can wear a piece of equipment, what it would replace, what he lacks for it; to put it on: EquipCheck
#include "base/callback.h"
#include "net/net_object.h"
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
  static int Missing(int need);                               // how much the player lacks of NeedProp0 or NeedProp1
  static int MissingPoints(const Ref<NetObject>& piece);      // of both
  static bool CanWear(const Ref<NetObject>& piece);           // when he spends his free points for it
  // Whether he fights in a style for such a weapon. Others he may wear, which makes him stronger as well.
  static bool KnowsStyleFor(int weaponType);
  // all but a weapon, or its look, of one that he has yet to learn
  static bool IsForHisStyles(const Ref<NetObject>& piece);
  // What whoever buys it should know, as he reads it: its profession, its level or its style isn't his. "": all are.
  static std::string Reservation(const Ref<NetObject>& piece);
  // Also that he has something as good: gear, runes, souls.
  static std::string ReservationToBuy(const Ref<NetObject>& piece);
  // Whoever asks in words of his own before something is sold asks so.
  static std::string QuestionToBuy(const std::string& question, int thing);
  // Before more than silver is paid: then he is asked, and reads that. Else, and for all that isn't worn, `buy` is
  // called at once. `grade` is that of a piece which somebody has worn before; 0: it is new.
  static constexpr int GradeUnknown = -1;
  static void AskToBuy(int thing, const ThingCount& price, Callback<void()> buy, int grade = 0);
  static bool HasRunOut(const Ref<NetObject>& piece);         // it was lent, and gives nothing any more
  // What he wears in its place, unless that has run out; for a weapon the one of its kind, in hand or in the weapon
  // box.
  static Ref<NetObject> WornRival(const Ref<NetObject>& piece);
  // What it has to beat to make him stronger: of weapons the best one counts, in every style. Whether he can spare it
  // is another question: things/spare.h.
  static std::vector<Ref<NetObject>> Rivals(const Ref<NetObject>& piece);
  static std::vector<Ref<NetObject>> RivalsFor(std::string_view equipType);  // of whatever is worn in that place

  // Bag and prompt ask in the same words, but differ in what a weapon replaces.
  enum class From { Bag, Prompt };
  static void Wear(const Ref<NetObject>& piece, From from = From::Bag);
};
