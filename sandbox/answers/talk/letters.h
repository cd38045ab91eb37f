#pragma once  // To write a player a letter, with things in it: SendLetter; to end what he can still take something from: SendEarned
#include "sandbox/world/prices.h"

namespace sandbox {

// Texts by their keys, "letter_prize#12" with what fills their places. He finds it whenever he comes.
void SendLetter(Player& p, const std::string& title, const std::string& text, const Amounts& things = {});
void SendLetter(Player& p, int letter);  // a row of "mail_main_cfg"

// What somebody has earned and not taken is never lost: whoever ends something takes it for him, by the functions of
// his own taps, and what Give and Reward give then comes by letter. One prize may earn the next: `take` is called until
// nothing more comes, so it has to know what is taken already.
//
//   SendEarned(p, "menu_bounties", [&] { TakePurse(p); });  // "Bounties: this was still waiting for you"
void SendEarned(Player& p, const std::string& from, const std::function<void()>& take,
    const std::string& text = "letter_earned_text");

}  // namespace sandbox
