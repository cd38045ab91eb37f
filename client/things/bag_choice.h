#pragma once  // To let the player choose things from a bag, and send them at once: BagChoice
#include <algorithm>
#include <climits>
#include <functional>

#include "net/net_object_manager.h"
#include "net/network_manager.h"
#include "net/subscriptions.h"

// Sends things as the last field of a command, a list of places: SendWith<SellThings>(things).
template <IsCommand Command>
void SendWith(const std::vector<Ref<NetObject>>& things, Command command = {}) {
  auto fields = command.WireFields();
  std::get<std::tuple_size_v<decltype(fields)> - 1>(fields).assign(things.begin(), things.end());
  Send(command);
}

// Things that a player picks out of a bag, to be sent together: to sell, to resolve, to feed. It holds the things
// themselves, so what has left the bag is no longer chosen, and what has moved is sent with its new place.
//
//   void OnStart() override {
//     choice = New<BagChoice>(VIEW_ID_EQUIP_BAG, [](auto& thing) { return thing->GetPropInt("CanSell") == 1; },
//         Callback<void()>{this, &SellPanel::ShowChoice});
//     ShowChoice();
//   }
//   void ShowChoice() {                                            // whenever the bag or the choice has changed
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

  int most = INT_MAX;  // as many as may be chosen
  std::function<void()> onBag;  // when things have come, gone or moved: it may choose anew
  bool keepsSent = false;  // until they have left the bag: the server may not take all of them

  const std::vector<Thing>& Offered() const { return offered_; }  // what fits, in the order of its places
  const std::vector<Thing>& Chosen() const { return chosen_; }  // in the order of the taps
  bool Has(const Thing& thing) const { return std::ranges::find(chosen_, thing) != chosen_.end(); }
  bool Has(int index) const { return Has(offered_.at(index)); }  // of what is offered, as in the next

  bool Toggle(int index);  // false when there are as many as may be
  void Choose(const Fits& wanted);  // in place of what was chosen
  void AlsoChoose(const Fits& wanted);
  void ChooseAll();
  void Clear();
  int64_t Sum(std::string_view property) const;  // over all that is chosen

  // Sends what is chosen as the last field of a command, a list of places: choice->Send<SellThings>(), or with what
  // else it says, choice->Send(FeedBeastPiece{.piece = piece}). Nothing is chosen then, so a second tap sends nothing,
  // but for `keepsSent`. False without a choice.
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
