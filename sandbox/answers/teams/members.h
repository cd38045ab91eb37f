#pragma once  // What members.cpp and searches.cpp do for each other
#include "sandbox/answers/teams/teams.h"

namespace sandbox {

// ---- members.cpp
bool Suits(Player& p, const Team& team);  // all of them want to be together
bool IsAwaitedByOthers(Player& p);  // whom he has invited, or who has asked him: nobody takes him away from them
bool HasSetOut(World& world, const Team& team);
size_t PeopleIn(World& world, const Team& team);  // and wanderers who have set out with them: others make room
void TakeWanderers(World& world, int team);  // into all places that nobody is expected for
void SetTarget(Player& leader, int event);

// ---- searches.cpp; since: when it began
int64_t SearchesSince(Player& p, int event);  // 0: not for that. Also with a team of his own, as long as he is alone
std::vector<Ref<Player>> SearchersFor(World& world, const Team& team);
void GoOnSearching(World& world, int team, int64_t since);  // for the others whom there is room for
void SearchAsTeam(Player& leader, int event, int64_t since);
void KeepApart(World& world, const Team& team, int64_t mate);  // no search leads him back to them, or them to him

}  // namespace sandbox
