// accept WishOffer: waits until that is offered, closes what the card shows before it, and takes it.
#include <algorithm>

#include "devtools/check/what_it_shows.h"
#include "devtools/script/command.h"

struct AcceptCommand : ScriptCommand {
  Routine Run() override {
    constexpr double patience = 30;
    const std::string kind = Word(1, "which offer");
    const auto isThere = [kind] { return std::ranges::count(WhatIsOffered(), kind) > 0; };
    co_await WaitFor("there is no " + kind, patience, {this, isThere});
    while (isThere() && WhatIsOffered().front() != kind) co_await RunScriptLine("click CityPromptUIPanel closeButton");
    if (!isThere()) throw ScriptError(kind + " has gone with those before it");
    co_await RunScriptLine("click CityPromptUIPanel confirmButton");
  }
};
REGISTER_AS(AcceptCommand, "script accept");
