#pragma once  // To tell a player the result of something, even if the player has gone offline: Inform
#include "sandbox/world/player.h"

namespace sandbox {

// For results of what the player has asked for or offered. The player reads it at once, or after a lost connection or a
// change of the place. After a longer absence it comes as a letter with the same text.
void Inform(Player& p, const std::string& key, const std::vector<Variant>& values = {});

}  // namespace sandbox
