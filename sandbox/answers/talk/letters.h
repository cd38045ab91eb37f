#pragma once  // To send a player a letter with items: SendLetter
// To send rewards that weren't claimed when something ends: SendEarned
#include "sandbox/world/prices.h"

namespace sandbox {

// Title and text are keys of texts, with values such as "letter_prize#12". Players who are offline find the letter
// later.
void SendLetter(Player& p, const std::string& title, const std::string& text, const Amounts& things = {});
void SendLetter(Player& p, int letter);  // a row of "mail_main_cfg"

// Earned rewards are never lost. When something ends, `take` claims what is left, with the functions that the player's
// taps call. Everything that Give and Reward give meanwhile comes by letter. `take` is called until nothing more comes,
// because one reward may earn another, so it must know what is claimed already.
//
//   SendEarned(p, "menu_bounties", [&] { TakePurse(p); });  // "Bounties: this was still waiting for you"
void SendEarned(Player& p, const std::string& from, const std::function<void()>& take,
    const std::string& text = "letter_earned_text");

}  // namespace sandbox
