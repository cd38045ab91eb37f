#pragma once  // To ask before things are sold, salvaged or used up for good: AskToPart
#include <string>
#include <string_view>
#include <vector>

#include "base/callback.h"
#include "things/marks.h"
#include "things/things.h"

// What is gone for good asks first when something good is among it. The question counts all that goes, "Soul of a
// Butterfly and 22 others", and names what a player would miss, see MarksOf.
//
//   AskToPart({soul}, "system_91000075", {this, [soul] { ... }});
//
// `question` is the text for it; {0} are the things. Plain things, below the quality `asksFrom`, go without one.
// `price` is what "Yes" takes besides.
void AskToPart(
    const std::vector<Ref<NetObject>>& things, std::string_view question, Callback<void()> part, int asksFrom = 3,
    const Things& price = {});

// "Destroy" brings nothing back: it asks about more than one thing, too.
void AskToDestroy(const std::vector<Ref<NetObject>>& things, Callback<void()> destroy);

std::string WithOthers(const std::string& name, int others);  // "Reed Hood and 3 others"
