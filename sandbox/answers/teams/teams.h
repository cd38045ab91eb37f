#pragma once  // To know a player's team: FindTeam. To send one into an instance of its own: a row in content/tables/teams/game_target_cfg.tsv, a rule in team_events.xml, a scene
#include <set>

#include "sandbox/answers/answers.h"
#include "tables/teams.h"

// Up to three players who want the same. The leader is the first; whoever loses his connection keeps his place for a
// while.
namespace sandbox {

struct Mate {
  int64_t guid = 0;  // of his role; below 1: somebody whom the server has added, for whom the rest stands here
  std::string name;
  int roleKey = 0, level = 0, profession = 0;
  int64_t awaySince = 0;  // 0: he is there
  bool hasSetOut = false;  // with the others, at least once
};
struct Team {
  int target = 0;  // an event of "game_target_cfg"; 0: nothing in particular
  int takesAnybody = 0;  // who asks joins at once
  int64_t searches = 0;  // for people, since then; 0: it doesn't
  bool takesWanderers = false;  // nobody else has come in time
  int64_t openedAt = 0;  // its leader has let in everybody, and waits for them
  std::set<int64_t> expected;  // roles that have been invited, and have their places kept
  int vote = 0;  // the event that they may enter now; 0: none
  int64_t voteBegan = 0;
  std::vector<Mate> mates;
};
struct Teams {
  FIELD(int, last);  // its number never comes again
  ById<Team> all;  // they end with the server, which waits for those who are away
};

constexpr int64_t GuestOfVillage = -100;  // as a mate: somebody of the village, whom a player has invited
Team* FindTeam(Player& p);  // none: he is alone
Team* TeamWith(World& world, int id);  // none: it has ended
inline bool IsWanderer(const Mate& mate) { return mate.guid < 0 && mate.guid != GuestOfVillage; }
Ref<Player> RoleOf(World& world, const Mate& mate);
std::vector<Ref<Player>> PlayersOf(World& world, const Team& team);  // whose roles still exist
bool Leads(Player& p, const Team& team);
// The team that keeps him from joining another one. 0: he has none, or one in which there is nobody but him and
// wanderers, and they haven't set out: to everybody, himself included, that is as good as none.
int TakenBy(Player& p);
Mate MateLike(const Player& p, int number);  // who fills a team up

bool FoundTeam(Player& p, int target);  // these say why, when it can't be
int SearchedEvent(Player& p);  // for which he looks for a team; 0: he doesn't
bool MayJoin(Player& p, int team);
bool JoinTeam(Player& p, int team);
bool IsWelcome(const Player& p, const Team& team);  // nobody there has blocked him
bool IsReadyFor(const Player& p, int event);  // by his level
bool HasRoom(World& world, const Team& team);  // wanderers make it, unless they have set out
void GivePlaces(World& world, int team);  // to those whose turn it is, if it takes people in by itself
void KeepPlace(Player& invited, int team);
void StopLooking(World& world, Team& team);  // for people
void LeaveTeam(Player& p);
void RefuseAll(Player& leader);  // who has asked to join reads it
void EndInvitations(Player& p, const char* why);  // those who have invited him read it
void ShowTeam(World& world, Team& team);  // to all who are in it

bool IsForTeam(const Scene& scene);  // a team has set out for it
bool PlaysForTeam(const Player& p);  // he is in an event of his team
void LeaveEvent(Player& p);  // out of the instance of his team
bool BeginVote(Player& leader, Team& team, int event);  // whether all can be asked
void EndVote(World& world, Team& team);
void LookForNobodyElse(const std::vector<Ref<Player>>& players);  // they have set out, each with his team
// all of them, or nobody
bool EnterTogether(const std::vector<Ref<Player>>& players, int event, const std::vector<Mate>& mates);

}  // namespace sandbox
