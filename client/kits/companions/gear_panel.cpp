/*
 * Keeps two views of gear in step: the places with what is worn in `box_`, and the bag's pieces
 * that fit one of them. Follow must come before the first Show, which uses both widgets. Show
 * collects `pieces_`, and the bag's cells and taps then refer to it by index.
 */
#include "kits/companions/gear_panel.h"

#include "net/things_in.h"
#include "tables/equipment.h"
#include "ui/items/item_slot.h"
#include "ui/widgets/node_looks.h"

void GearPanel::Follow(Ref<Rect> places, Ref<LoopVerticalScrollView> bag) {
  places_ = std::move(places);
  bag_ = std::move(bag);
  bag_->SetHandler({this, &GearPanel::ShowPiece});
}
// Changing gear touches the box and the bag, so a change in either redraws both.
void GearPanel::Register() {
  for (auto view : {box_, VIEW_ID_EQUIP_BAG}) Listen(view, {this, &GearPanel::Show});
}

Ref<NetObject> GearPanel::Worn(int place) const { return NetObjectManager::GetNetObject(box_, place); }

void GearPanel::Show() {
  for (auto& place : places_->node->Children()) {
    Ref<NetObject> worn = Worn(KeyOf(place));
    ShowItem(place, worn);
    if (place->Get<Image>())  // it is the ground itself
      SetPhoto(place, worn ? Format("quality_bg_{0}", {worn->Get(prop::Color)}) : "quality_bg");
    SetActive({place, "label"}, !worn);
  }
  // Refilled before the list resumes, because ShowPiece reads it for each cell. PlaceOf returns 0
  // for things that aren't worn here.
  pieces_ = ThingsIn(VIEW_ID_EQUIP_BAG, [this](auto& thing) { return PlaceOf(thing->ConfigID()) > 0; });
  bag_->Resume(int(pieces_.size()));
}

void GearPanel::ShowPiece(Ref<LoopViewPoolCell> cell, int index) {
  auto place = cell.As<BackItemCell>();
  // An index past the end gives an empty slot.
  Ref<NetObject> piece = index < int(pieces_.size()) ? pieces_[size_t(index)] : nullptr;
  place->Show(piece);
  if (!piece) return;
  if (auto row = FindPiece(piece->ConfigID())) place->ShowRank(*row);
  Ref<NetObject> worn = Worn(PlaceOf(piece->ConfigID()));
  // Grade 12 against a worn 9 gives 3 and the rising mark; equal grades show neither mark. An
  // empty place always counts as a rise.
  const int better = piece->Get(prop::Grade) - (worn ? worn->Get(prop::Grade) : 0);
  SetActive(place->cellmanifest().rise, !worn || better > 0);
  SetActive(place->cellmanifest().fall, worn && better < 0);
}

void GearPanel::TapInBag(const Ref<Node>& cell) {
  const int index = bag_->GetIndex(cell);
  // Passes on the piece itself rather than its index, which may mean another piece after the next
  // Show.
  if (index >= 0 && index < int(pieces_.size())) Offer(pieces_[size_t(index)]);
}
// The tap may land on something inside a place, so the place around it is looked up first; its
// name is the number.
void GearPanel::TapWorn(const Ref<Node>& inPlace) {
  if (Ref<NetObject> piece = Worn(KeyOf(ChildAround(places_->node, inPlace)))) OfferToTakeOff(piece);
}
