#pragma once  // To know a player's team: FindTeam
// To send a team into an instance: content/tables/teams/game_target_cfg.tsv
// Add a row there, a rule in team_events.xml, and a scene.
#include <set>

#include "sandbox/answers/answers.h"
#include "tables/teams.h"

// A team has up to three players. The first one leads. Players who lose their connection keep their place for a while.
namespace sandbox {

struct Mate {
  int64_t guid = 0;  // guid of the role; below 1: a fighter of the server, described by the other members
  std::string name;
  int roleKey = 0, level = 0, profession = 0;
  int64_t awaySince = 0;  // 0: online
  bool hasSetOut = false;  // has entered an event with the others at least once
};
struct Team {
  int target = 0;  // an event of "game_target_cfg"; 0: any
  int takesAnybody = 0;  // players who ask join at once
  int64_t searchingSince = 0;  // when it began to search members; 0: it doesn't
  bool takesWanderers = false;  // nobody else has come in time
  int64_t openedAt = 0;  // since when the leader waits for players who join at once
  std::set<int64_t> expected;  // invited roles whose places are kept
  int vote = 0;  // the event that the members vote about; 0: none
  int64_t voteBegan = 0;
  std::vector<Mate> mates;
};
struct Teams {
  FIELD(int, last);  // IDs are never used again
  ById<Team> all;  // not saved; the server doesn't end while players may return
};

constexpr int64_t GuestOfVillage = -100;  // guid of a villager whom a player has invited
Team* FindTeam(Player& p);  // none if the player has no team
Team* TeamWith(World& world, int id);  // none if the team has ended
inline bool IsWanderer(const Mate& mate) { return mate.guid < 0 && mate.guid != GuestOfVillage; }
Ref<Player> RoleOf(World& world, const Mate& mate);
std::vector<Ref<Player>> PlayersOf(World& world, const Team& team);  // only members whose roles still exist
bool Leads(Player& p, const Team& team);
// Returns the team that keeps the player from joining another one. 0 if there is none, or if the player is alone in it
// with wanderers and hasn't entered an event.
int BindingTeam(Player& p);
Mate MateLike(const Player& p, int number);  // a wanderer who fills up a team

bool FoundTeam(Player& p, int target);  // the next functions tell the player if it isn't possible
int SearchedEvent(Player& p);  // the event for which the player searches a team; 0: none
bool MayJoin(Player& p, int team);
bool JoinTeam(Player& p, int team);
bool IsWelcome(const Player& p, const Team& team);  // nobody in the team has blocked the player
bool IsReadyFor(const Player& p, int event);  // by level
bool HasRoom(World& world, const Team& team);  // wanderers make room, unless they have entered an event
void GivePlaces(World& world, int team);  // to the next players, if the team takes players automatically
void KeepPlace(Player& invited, int team);
void StopLooking(World& world, Team& team);  // ends the search for members
void LeaveTeam(Player& p);
void RefuseAll(Player& leader);  // tells players who have asked to join
void EndInvitations(Player& p, const char* why);  // tells players who have invited this one
void ShowTeam(World& world, Team& team);  // updates the team for all its members

bool IsForTeam(const Scene& scene);  // true for instances that a team has entered
bool PlaysForTeam(const Player& p);  // true if the player is in an event with the team
void LeaveEvent(Player& p);  // leaves the team's instance
bool BeginVote(Player& leader, Team& team, int event);  // false if not all members can be asked
void EndVote(World& world, Team& team);
// Called when these players enter an event, to end the searches of their teams.
void LookForNobodyElse(const std::vector<Ref<Player>>& players);
// Lets all of them enter, or none.
bool EnterTogether(const std::vector<Ref<Player>>& players, int event, const std::vector<Mate>& mates);

}  // namespace sandbox
