#pragma once  // To say something for a player: Say
#include "sandbox/world/player.h"

namespace sandbox {

// In a channel of the chat. False: he can't speak there now, and reads why.
bool Say(Player& p, int channel, const std::string& text, const std::string& to = "");
void ReadTalkWith(Player& p, const std::string& speaker);  // all that he has whispered

}  // namespace sandbox
