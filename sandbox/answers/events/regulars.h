#pragma once  // To have more people in rankings and as opponents than the players who are there: Regulars, DoubleOf
#include "sandbox/answers/events/events.h"

namespace sandbox {

// Regulars are permanent roles that belong to no account and are controlled by the server. Their strength comes from
// level and gear, as for other roles. The list begins with the strongest.
const std::vector<Ref<Player>>& Regulars(World& world);
inline bool IsRegular(const Player& who) { return who.guid < 0; }
void KeepStanding(Player& regular);  // saves its record in the duels of all servers
Ref<Player> SomebodyWith(World& world, int64_t guid);  // a role or a regular, or none
Ref<Player> SomebodyCalled(Player& asker, std::string_view name);  // also finds wanderers in the same scene
Ref<Player> RoleOrWord(Player& asker, const std::string& name);  // a role; if there is none, tells the player who asks

// Returns a copy of a player to fight in an event, with the same strength and look.
Wanderer DoubleOf(const Player& who);

}  // namespace sandbox
