#pragma once  // To let players do something so many times a day: Today(p, "wishes")
#include <cstdint>
#include <string_view>

namespace sandbox {
class Player;

// How often a player has done something since midnight by the server's clock.
//
//   if (Today(p, "wishes") >= 3) return p.Error(NotPossibleNow);
//   ++Today(p, "wishes");
//
// The game shows when he can again: ShowTimeLeft(ui.time, ServerMidnight()).
int& Today(Player& player, std::string_view what);

}  // namespace sandbox
