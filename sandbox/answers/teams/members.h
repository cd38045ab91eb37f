#pragma once  // For the files in this folder: functions of members.cpp and searches.cpp.
#include "sandbox/answers/teams/teams.h"

namespace sandbox {

// ---- members.cpp
bool Suits(Player& p, const Team& team);  // true if the player and the team may be brought together
// True if the player has invited others or was asked by others; then no search takes the player away.
bool IsAwaitedByOthers(Player& p);
bool HasSetOut(World& world, const Team& team);
// Members, with wanderers who have entered an event with them; other wanderers make room.
size_t PeopleIn(World& world, const Team& team);
void TakeWanderers(World& world, int team);  // fills all places that aren't kept for invited players
void SetTarget(Player& leader, int event);

// ---- searches.cpp; `since`: when the search began

// Returns 0 if the player doesn't search for this event. A player alone in a team can search, too.
int64_t SearchesSince(Player& p, int event);
std::vector<Ref<Player>> SearchersFor(World& world, const Team& team);
void GoOnSearching(World& world, int team, int64_t since);  // for the other members, as long as there is room
void SearchAsTeam(Player& leader, int event, int64_t since);
void KeepApart(World& world, const Team& team, int64_t mate);  // searches don't bring these players together again

}  // namespace sandbox
