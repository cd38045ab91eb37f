/*
 * Leads one tap through buying and drawing. Begin draws if there are enough tickets, and otherwise
 * buys them or asks. state_ and request_ together block further taps until the result was shown
 * and End was called. OnUpdate notices when a request is over without a result, and continues
 * after a purchase.
 */
#include "services/draws/treasure_draw.h"

REGISTER(TreasureDraw);

Ref<TreasureDraw> TreasureDraw::On(const Ref<Node>& panel, DrawTerms terms) {
  Ref<TreasureDraw> draw = panel->GetOrAdd<TreasureDraw>();
  draw->terms_ = std::move(terms);
  return draw;
}

int TreasureDraw::Added(int times) const {
  const int lacking = Lacking(times);
  // The shop may add more than is lacking, but not less: with 3 lacking, a `buys` of 5 gives 5,
  // and a `buys` of 1 gives 3.
  return lacking > 0 && terms_.buys ? std::max(lacking, terms_.buys(times, lacking)) : lacking;
}
Things TreasureDraw::TicketsFor(int times) const {
  return terms_.ticket > 0 ? Things{{terms_.ticket, terms_.needs(times)}} : Things{};
}
int64_t TreasureDraw::PriceOfMissing(int times) const {
  return buysMissing ? terms_.price.count * Added(times) : 0;
}

void TreasureDraw::Begin(int times) {
  if (!IsRunning() || IsUnderWay()) return;
  const int lacking = Lacking(times);
  if (lacking == 0) return Ask({this, [this, times] { terms_.draw(times); }});
  if (buysMissing) Buy(times, Added(times));
  else terms_.ask(times, lacking);
}
void TreasureDraw::BeginFree(Callback<void()> draw) {
  if (IsRunning() && !IsUnderWay()) Ask(std::move(draw));
}
void TreasureDraw::Ask(Callback<void()> draw) {
  if (request_.Begin()) {
    state_ = State::Asked;
    draw();
  }
}

void TreasureDraw::Buy(int times, int tickets, bool thenDraws) {
  if (!IsRunning() || IsUnderWay() || tickets < 1 || terms_.price.count < 1) return;
  // The player is asked first, so that a refusal leaves no request open.
  if (!ConsumeHelper::AskFor({{terms_.price.thing, terms_.price.count * tickets}}) || !request_.Begin()) return;
  state_ = State::Buying;
  wanted_ = times;
  follows_ = buysMissing || thenDraws;
  terms_.buy(tickets);
}

bool TreasureDraw::Arrives() {
  if (state_ != State::Asked) return false;
  state_ = State::Shown;
  return true;
}

void TreasureDraw::OnUpdate() {
  if (request_.IsWaiting()) return;
  if (state_ == State::Asked) End();  // the server has refused
  if (state_ != State::Buying) return;
  // End must come before Begin, which does nothing while a state is set.
  End();
  if (follows_ && Lacking(wanted_) == 0) Begin(wanted_);
}
