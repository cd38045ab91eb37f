#pragma once  // To have a button that costs something: its price, one purchase a tap, what is said and offered when something is lacking: SpendOnClick
#include "ui/buttons/trigger_listener.h"
#include "ui/items/consume_helper.h"

// One tap, one purchase: whatever costs something goes through here.
//
//   SpendOnClick(ui.wake, ui.price, row->DragonID, {{20210001, 3}, {CapitalType::Silver, 200}}, {this, [this] {
//     Send(WakeDragon{row->DragonID});
//   }});
//
// Say it where the price is shown, each time that it changes, or what it is for, see Purpose; in a list, where the cell
// is filled. The price stands in `price`, a text or slots as for ShowCost; none, when the screen writes it in its own
// way. One tap asks the server once: until that has dealt with it, the button takes no other. After much gold it waits
// a moment longer, since he hasn't seen yet what has come of it.
//
// While something is lacking a tap says what it is and offers it; once he has bought it, what he has tapped goes on by
// itself. The button is grey where he can't buy it at once. `obstacle` is what else is in the way, as he reads it:
// "From level 30 on".
//
// On a page much gold goes only after a question, unless it is for `sameAgain`; less goes at once.
void SpendOnClick(const Ref<TriggerListener>& button, WidgetOf<Node> price, const Purpose& purpose, const Things& cost,
                  Callback<void()> spend, const std::string& obstacle = "");
// Of a button whose `spend` has a question of its own, in better words.
void AsksItself(const Ref<TriggerListener>& button, bool asks = true);

// Of a button that pays in its own way: a tap that was meant for the price before reaches nothing. ShowCost says it of
// the button that it is given. No cost says that it is free this time, which is a price as well: who has tapped then
// pays nothing.
void PricedAt(const Ref<Node>& button, const Purpose& purpose, const Things& cost);
inline void PricedAt(const Ref<TriggerListener>& button, const Purpose& purpose, const Things& cost) {
  if (button) PricedAt(Ref<Node>(button->node), purpose, cost);
}
// Of a button that leads him to another place: going there stays a tap of its own after he has bought what it takes.
void LeadsAway(const Ref<TriggerListener>& button);
void TakesNothing(const Ref<Node>& button);  // for now, since it only stops something: a tap waits for nobody
