/*
 * Lists the treasures of a bag that fit a place, and asks the server to move the tapped one there.
 * Fitting filters and sorts them; treasures_ holds the rows, which Show draws and OnCellClick
 * reads back. A change of the bag builds the rows anew.
 */
#include "kits/treasures/choice_panel.h"

#include "net/network_manager.h"
#include "net/things_in.h"
#include "records/things.h"
#include "tables/property_texts.h"
#include "tables/roles.h"
#include "ui/items/item_slot.h"

REGISTER(TreasureChoiceCell);

void TreasureChoicePanel::Init() {
  ReadManifest(ui);
  treasures_.Use(ui.m_LVSV, {this, &TreasureChoicePanel::Show});
}
void TreasureChoicePanel::OnStart() {
  // Must come before Fitting, which finds nothing while the place is 0.
  std::tie(place_) = Given<int>();
  treasures_.Open(Fitting());
}
void TreasureChoicePanel::Register() {  // more may come while he looks, and some part by themselves
  Listen(bag_, {this, [this] { treasures_.Show(Fitting()); }});
}
std::vector<TreasureChoicePanel::Treasure> TreasureChoicePanel::Fitting() const {
  auto all = ThingsIn(bag_, [this](auto& treasure) { return place_ > 0 && Fits(treasure, place_); });
  std::ranges::stable_sort(all, {}, [this](const Treasure& each) {
    // Compared from left to right, false before true. The minus signs put higher colours and
    // levels first.
    return std::tuple(IsKindWorn(each, place_), -each->Get(prop::Color), OrderOf(each), -each->Get(prop::Level));
  });
  return all;
}
void TreasureChoicePanel::Show(Ref<LoopViewPoolCell> cell, const Treasure& treasure) {
  auto& its = cell.As<TreasureChoiceCell>()->ui;
  ShowItem(its.slot, FindLook(treasure), Format("Lv.{0}", {treasure->Get(prop::Level)}));
  SetText(its.nameText, GameItemUtil::GetItemName(treasure->ConfigID()));
  SetText(its.m_prop, GainsOf(treasure));
  SetActive(its.existingTran, IsKindWorn(treasure, place_));
}
void TreasureChoicePanel::OnCellClick(int, Ref<Node> cell) {
  const Treasure* treasure = treasures_.At(cell);
  // IsOpen is asked last, as it may tell the player why not.
  if (!treasure || IsKindWorn(*treasure, place_) || !IsOpen(place_)) return;
  Send(MoveThing{.from = bag_, .thing = *treasure, .to = box_, .place = place_});
  Close();
}
