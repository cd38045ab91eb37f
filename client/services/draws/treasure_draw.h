#pragma once  // To draw for tickets, once or ten times at a tap, and let the shop add those that are lacking: TreasureDraw
#include "ui/buttons/one_request.h"
#include "ui/items/consume_helper.h"

// Draws that cost tickets, whatever those are: things of the bag, or a number that the server keeps. One tap, one draw,
// however slow the line is.
//
//   Ref<TreasureDraw> draw;
//   void Init() override {
//     draw = TreasureDraw::On(node, {.held = {this, &FindPanel::Spades}, .needs = ..., .draw = ...,
//                                       .price = {CapitalType::Gold, 50}, .buy = ..., .ask = ...});
//   }
//   void ClickTen(int, Ref<Node>) { draw->Begin(10); }
//   void OnResult(...) {  // Arrives is false for what comes unasked
//     if (draw->Arrives()) lights->Play(..., {this, &FindPanel::ShowPrizes});  // which ends with draw->End()
//   }
//
// With `buysMissing` the shop adds what is lacking, and the draw that was tapped follows; without it, `ask` asks
// whether it should. Nothing is bought twice: when there are too few tickets afterwards, it ends.
struct DrawTerms {
  Callback<int64_t()> held = {};                 // tickets that the player has
  int ticket = 0;                                // the thing that it is, if any: some may lie beside the bag
  Callback<int(int times)> needs = {};           // tickets for one draw, or ten
  Callback<void(int times)> draw = {};           // asks the server
  ThingCount price{CapitalType::Gold, 0};        // of one ticket; 0: nobody sells them
  Callback<void(int tickets)> buy = {};          // asks the server for them
  Callback<void(int times, int lacking)> ask = {};
  Callback<int(int times, int lacking)> buys = {};  // how many the shop adds by itself; none: those that are lacking
};

class TreasureDraw : public Component {
 public:
  static Ref<TreasureDraw> On(const Ref<Node>& panel, DrawTerms terms);  // again: with other terms

  bool buysMissing = false;  // the player's switch

  void Begin(int times);
  void BeginFree(Callback<void()> draw);  // one that costs nothing
  // For so many draws, which follow if `buysMissing`, or in any case.
  void Buy(int times, int tickets, bool thenDraws = false);
  bool Arrives();  // the result of a draw that was asked for here: show it, then say End
  void End() { state_ = State::None; }
  bool IsUnderWay() const { return state_ != State::None || request_.IsWaiting(); }

  int Lacking(int times) const { return int(std::max<int64_t>(0, terms_.needs(times) - terms_.held())); }
  int64_t PriceOfMissing(int times) const;  // what a tap spends for tickets: 0 when there are enough, or it asks first

 private:
  enum class State { None, Buying, Asked, Shown };
  void OnUpdate() override;
  void OnDisable() override { End(); }
  void Ask(Callback<void()> draw);
  int Added(int times) const;
  Things TicketsFor(int times) const;

  DrawTerms terms_;
  State state_ = State::None;
  int wanted_ = 0;
  bool follows_ = false;  // what is wanted, once the tickets are there
  OneRequest request_;
};
