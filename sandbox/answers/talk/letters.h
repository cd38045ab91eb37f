#pragma once  // To write a player a letter, with things in it: SendLetter
#include "sandbox/world/prices.h"

namespace sandbox {

// Texts by their keys, "letter_prize#12" with what fills their places. He finds it whenever he comes.
void SendLetter(Player& p, const std::string& title, const std::string& text, const Amounts& things = {});
void SendLetter(Player& p, int letter);  // a row of "mail_main_cfg"

}  // namespace sandbox
