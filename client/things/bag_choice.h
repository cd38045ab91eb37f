#pragma once  // To let the player choose items of a bag, and send them together: BagChoice
#include <algorithm>
#include <climits>
#include <functional>

#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/subscriptions.h"

// Sends the places of items as the last field of a command: SendWith<SellThings>(things).
template <IsCommand Command>
void SendWith(const std::vector<Ref<NetObject>>& things, Command command = {}) {
  auto fields = command.WireFields();
  std::get<std::tuple_size_v<decltype(fields)> - 1>(fields).assign(things.begin(), things.end());
  Send(command);
}

// The items of a bag that the player has chosen, to sell, dissolve or feed them together. It holds the items
// themselves. So items that leave the bag are no longer chosen, and items that move are sent with their new place.
//
//   void OnStart() override {
//     choice = New<BagChoice>(VIEW_ID_EQUIP_BAG, [](auto& thing) { return thing->GetPropInt("CanSell") == 1; },
//         Callback<void()>{this, &SellPanel::ShowChoice});
//     ShowChoice();
//   }
//   void ShowChoice() {                                            // called when the bag or the choice changes
//     ui.list->Resume(choice->Offered().size());
//     SetText(ui.total, choice->Sum("SellValue"));
//   }
//   void ShowThing(Ref<LoopViewPoolCell> cell, int index) {
//     ShowItem(cell, choice->Offered()[index]);
//     SetActive(cell.As<SellCell>()->ui.tick, choice->Has(index));
//   }
//   void OnClickThing(int, Ref<Node> button) { choice->Toggle(ui.list->GetIndex(button)); }
//   void OnClickSell() { choice->Send<SellThings>(); }
class BagChoice : public Object {
 public:
  using Thing = Ref<NetObject>;
  using Fits = std::function<bool(const Thing& thing)>;
  BagChoice(E_VIEW_ID_DEF bag, Fits fits, Callback<void()> onChange);

  int most = INT_MAX;  // the most items that can be chosen
  std::function<void()> onBag;  // called when items arrive, leave or move; it may change the choice
  // True: sent items stay chosen until they leave the bag, because the server may not take all of them.
  bool keepsSent = false;

  // The items that can be chosen, in the order of their places.
  const std::vector<Thing>& Offered() const { return offered_; }
  const std::vector<Thing>& Chosen() const { return chosen_; }  // in the order of the taps
  bool Has(const Thing& thing) const { return std::ranges::find(chosen_, thing) != chosen_.end(); }
  bool Has(int index) const { return Has(offered_.at(index)); }  // `index` is a position in Offered(), here and below

  bool Toggle(int index);  // returns false if `most` items are chosen already
  void Choose(const Fits& wanted);  // replaces the choice
  void AlsoChoose(const Fits& wanted);
  void ChooseAll();
  void Clear();
  int64_t Sum(std::string_view property) const;  // adds up a property of the chosen items

  // Sends the places of the chosen items as the last field of a command: choice->Send<SellThings>(), or with other
  // fields choice->Send(FeedBeastPiece{.piece = piece}). Then it clears the choice, unless `keepsSent` is set, so a
  // second tap sends nothing. Returns false if nothing is chosen.
  template <IsCommand Command>
  bool Send(Command command = {}) {
    if (chosen_.empty()) return false;
    SendWith(chosen_, std::move(command));
    if (!keepsSent) Clear();
    return true;
  }

 private:
  void Look();
  void Refresh();

  Ref<NetView> bag_;
  Fits fits_;
  Callback<void()> onChange_;
  std::vector<Thing> offered_, chosen_;
  Subscriptions changes_;
};
