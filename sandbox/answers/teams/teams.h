#pragma once
#include "sandbox/answers/answers.h"

// Up to three players who want the same. The leader is the first; whoever loses his connection keeps his place for a while.
namespace sandbox {

struct Mate {
  FIELD(int64_t, guid);       // of his role; below 1: somebody whom the server has added, for whom the rest stands here
  FIELD(std::string, name);
  FIELD(int, roleKey);
  FIELD(int, level);
  FIELD(int, profession);
  FIELD(int64_t, awaySince);  // 0: he is there
};
struct Team {
  FIELD(int, target);         // an event of "game_target_cfg"; 0: nothing in particular
  FIELD(int, takesAnybody);   // who asks joins at once
  FIELD(int64_t, searches);   // for people, since then; 0: it doesn't
  FIELD(int, vote);           // the event that they may enter now; 0: none
  FIELD(std::vector<Mate>, mates);
};
struct Teams {
  FIELD(int, last);
  FIELD(ById<Team>, all);
};

constexpr size_t FullTeam = 3;
Team* FindTeam(Player& p);  // none: he is alone
Ref<Player> RoleOf(World& world, const Mate& mate);
std::vector<Ref<Player>> PlayersOf(World& world, const Team& team);  // whose roles still exist
bool Leads(Player& p, const Team& team);
Mate Wanderer(const Player& like, int number);  // who fills a team up
void BringWanderer(Scene& scene, const Mate& mate, int team, Vec3 at);

bool Found(Player& p, int target);  // these say why, when it can't be
bool Join(Player& p, int team);
void Leave(Player& p);
void ShowTeam(World& world, const Team& team);  // to all who are in it

void Inform(Player& p, const char* key, const std::string& value = {});  // a line that floats by
void LeaveEvent(Player& p);  // out of the instance of his team
void EndVote(World& world, Team& team);
void JoinSearchers(World& world, int team);  // those who look for such a team

}  // namespace sandbox
