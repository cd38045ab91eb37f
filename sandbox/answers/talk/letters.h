#pragma once  // To write a player a letter, with things in it: SendLetter; to end what he can still take something from: SendEarned
#include "sandbox/world/prices.h"

namespace sandbox {

// Texts by their keys, "letter_prize#12" with what fills their places. He finds it whenever he comes.
void SendLetter(Player& p, const std::string& title, const std::string& text, const Amounts& things = {});
void SendLetter(Player& p, int letter);  // a row of "mail_main_cfg"

// What somebody has earned and not taken is never lost: whoever ends something lets him take it once more, and what
// Give and
// Reward give then comes by letter.
//
//   SendEarned(p, "menu_bounties", [&] { TakePurse(p); });  // "The bounties of that day are over, and this ..."
void SendEarned(Player& p, const std::string& from, const std::function<void()>& take);

}  // namespace sandbox
