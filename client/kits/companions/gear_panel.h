#pragma once  // To build a screen on which somebody other than the player is dressed: GearPanel
#include "ui/items/back_item_cell.h"
#include "ui/lists/loop_scroll_view.h"
#include "ui/panels/ui_base.h"

// Base of the screens on which a mount or an ally is dressed: its places, and what the bag has for them. A tap on a
// piece tells about it, and offers to put it on or to take it off. Whatever happens meanwhile, it means that very
// piece.
class GearPanel : public UIBase {
 protected:
  explicit GearPanel(E_VIEW_ID_DEF box) : box_(box) {}

  // For Init. The places are slots that are named by their numbers.
  void Follow(Ref<Rect> places, Ref<LoopVerticalScrollView> bag);
  virtual int PlaceOf(int equipment) const = 0;  // where it is worn; 0: not here
  virtual void Offer(const Ref<NetObject>& piece) = 0;
  virtual void OfferToTakeOff(const Ref<NetObject>& piece) = 0;

  void OnStart() override { Show(); }
  void Register() override;
  void Show();
  void TapInBag(const Ref<Node>& cell);
  void TapWorn(const Ref<Node>& inPlace);
  Ref<NetObject> Worn(int place) const;

 private:
  void ShowPiece(Ref<LoopViewPoolCell> cell, int index);
  const E_VIEW_ID_DEF box_;
  Ref<Rect> places_;
  Ref<LoopVerticalScrollView> bag_;
  std::vector<Ref<NetObject>> pieces_;
};
