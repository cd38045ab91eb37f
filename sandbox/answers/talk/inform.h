#pragma once  // To tell a player what has become of something, also when he has long gone: Inform
#include "sandbox/world/player.h"

namespace sandbox {

// What he has asked for, or offered: he reads it at once, or as soon as he has come back, or into the next land.
// Whoever has been away for longer finds it in a letter, in the same words.
void Inform(Player& p, const std::string& key, const std::vector<Variant>& values = {});

}  // namespace sandbox
