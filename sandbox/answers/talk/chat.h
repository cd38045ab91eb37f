#pragma once  // To say something for a player: Say
#include "sandbox/world/player.h"

namespace sandbox {

// Writes to a channel of the chat. Returns false, and tells the player why, if that isn't possible now.
bool Say(Player& p, int channel, const std::string& text, const std::string& to = "");
void ReadTalkWith(Player& p, const std::string& speaker);  // marks all whispers of the speaker as read

}  // namespace sandbox
