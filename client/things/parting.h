#pragma once  // To ask before things are sold, salvaged or used up for good: AskToPart, AskToSell; before work goes into a worn piece that he will replace: AskToWorkInto
#include <climits>
#include <string>
#include <string_view>
#include <vector>

#include "base/callback.h"
#include "things/marks.h"
#include "things/things.h"

// What is gone for good asks first when something good is among it. The question counts all that goes, "Soul of a
// Butterfly and 22 others", and names what a player would miss: what has been put into it, see MarksOf, what is
// better than what he wears, and what a place waits for, see UseOfThings.
//
//   AskToPart({soul}, "system_91000075", {this, [soul] { ... }});
//
// `question` is the text for it; {0} are the things. Those below the quality `asksFrom` go without one, but for what he
// would miss. `price` is what "Yes" takes besides.
void AskToPart(
    const std::vector<Ref<NetObject>>& things, std::string_view question, Callback<void()> part, int asksFrom = 3,
    const Things& price = {});

// To traders: it says what they give, and asks about a heap that is worth something, too, and about what costs much
// gold in the shops.
void AskToSell(const std::vector<Ref<NetObject>>& things, Callback<void()> sell);

// To others, for so much gold: it asks when the shops take several times as much, as after a digit too few, and
// when any trader gives more.
void AskToOffer(const Ref<NetObject>& thing, int count, int64_t price, Callback<void()> offer);

// What goes into something better: it asks about what has been put into the things, and from that quality on.
void AskToMakeOf(const std::vector<Ref<NetObject>>& things, Callback<void()> make, int asksFrom = INT_MAX);

// What is worked into a piece stays with it: refining, washed lines, talent. Where his bag has a better one he reads so
// first, once for each.
void AskToWorkInto(const Ref<NetObject>& piece, Callback<void()> work);

// "Destroy" brings nothing back: it asks about more than one thing, too.
void AskToDestroy(const std::vector<Ref<NetObject>>& things, Callback<void()> destroy);

std::string WithOthers(const std::string& name, int others);  // "Reed Hood and 3 others"
