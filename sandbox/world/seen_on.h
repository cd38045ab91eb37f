#pragma once  // To show a player's gear to others who are not near, as in a list: SeenOn(player, "Body")
#include <string_view>

namespace sandbox {
class Player;

// For "Body", "Weapon" and "Wing" returns the costume that covers them, if there is one. Other properties are returned
// as they are.
int SeenOn(const Player& player, std::string_view property);
}  // namespace sandbox
