#pragma once  // To tell others what somebody wears whom they don't meet, as in a list: SeenOn(player, "Body")
#include <string_view>

namespace sandbox {
class Player;

// What everybody sees on him: his clothes over "Body", "Weapon" and "Wing". Other properties as they are.
int SeenOn(const Player& player, std::string_view property);
}  // namespace sandbox
