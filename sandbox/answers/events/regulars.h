#pragma once  // To have people beside the players: those who are in the rankings every evening, and fight as the server leads them: Regulars, DoubleOf
#include "sandbox/answers/events/events.h"

namespace sandbox {

// They are roles like others, each as strong as his level and his gear make him, but of no account. The strongest come
// first.
const std::vector<Ref<Player>>& Regulars(World& world);
inline bool IsRegular(const Player& who) { return who.guid < 0; }
void KeepStanding(Player& regular);  // in the ladder, for the next start of the server
Ref<Player> SomebodyWith(World& world, int64_t guid);  // a role or a regular; none when there is none
Ref<Player> SomebodyCalled(Player& asker, std::string_view name);  // also a wanderer beside him
Ref<Player> RoleOrWord(Player& asker, const std::string& name);  // a role; where there is none, he who asks is told so

// To meet somebody in an event who isn't there himself: as strong as he is, and dressed like him.
Wanderer DoubleOf(const Player& who);

}  // namespace sandbox
