#pragma once  // For the files in this folder: what they share about the battle of the three fords.
#include "records/team_battle.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/fight/fights.h"
#include "tables/named.h"

namespace sandbox {

constexpr int SideSize = 4;
constexpr int Ways = 3;              // west, middle, east
constexpr float TowerLight = 11;     // metres that a tower reaches

struct Entrant {  // a player who was matched
  int64_t guid = 0;  // 0: a fighter of the server
  std::string name;
  int roleKey = 0, level = 0, camp = 0;
  int64_t calledBy = 0;  // the player who has entered this team and may withdraw it; 0: came alone
};

// A fighter of the battle, in the order of "moba_rank".
struct Warrior : Entrant {
  Ref<Player> who;
  Ref<Player> standsInFor;  // a player who has lost the connection and gets what this fighter earns
  Ref<Player> Earner() const { return guid ? who : standsInFor; }  // none if no player gets it
  int kills = 0, deaths = 0, towers = 0, helps = 0;
  int streak = 0, quick = 0;  // streak: kills since the last death; quick: kills within a few seconds
  int64_t lastKill = 0, lastSignal = 0;
  int64_t lastHurtBy = 0, lastHurtAt = 0;  // ID of the latest attacker, who gets the kill even if a marcher ends it
  // For fighters of the server:
  int way = 1;
  bool rests = false;                      // rests until its health is restored
  int64_t calledUntil = 0;
  Vec3 calledTo{0};                        // the place of a signal from its side
};

// A tower, a heart, or a marcher on the way to the other side.
struct Unit {
  enum Kind { Marcher, Tower, Heart };
  Fighter fighter;
  Kind kind = Marcher;
  int camp = 0, way = 1;
  int place = 0;                // of a tower: 1 outer, 2 inner
  std::vector<Vec3> turns;      // turns of the way ahead
  int64_t avenges = 0, until = 0;  // of a tower: it attacks this player for hurting a friend near it, until then
  SceneObject& Who() const { return *fighter.who; }
};

struct Battle {
  using EndsWithServer = void;
  std::vector<Warrior> warriors;
  std::map<int64_t, Unit> units;  // by object ID
  std::map<int64_t, int64_t> warned;  // when each player was last shown a tower's reach
  int level = 1;                  // of the players in this battle
  bool hasBlood = false;
  Warrior* Of(const SceneObject& who);
};
bool IsBattle(Scene& scene);
Battle& BattleOf(Scene& scene);
const Place::Spot& SeatOf(const Scene& scene, int camp);  // where a side arrives and is healed

// ---- matching.cpp: the fighters for the battle that begins now
std::vector<Entrant> TakeEntrants(World& world);
bool IsMatched(Player& p);

// ---- units.cpp
void PlaceUnits(Scene& scene);
bool MoveUnits(Scene& scene);  // called each beat; false once the battle is over
// True if `who` was a unit; when a heart is destroyed, the battle ends.
bool UnitFalls(Scene& scene, SceneObject& who, Warrior* by);
Unit* FrontOf(Battle& battle, int camp, int way);  // the first marcher, or none
Unit* OutmostTower(Battle& battle, int camp, int way);  // the outer tower that still stands, or none
Unit* HeartOf(Battle& battle, int camp);

// ---- fighters.cpp
Aim AimOf(Player& self);  // for fighters of the server
void Call(Scene& scene, const Warrior& by, int signal);  // 1 attack, 2 defend, 3 come here
void GainMerit(Scene& scene, Warrior& warrior, int merit);
void RaiseMerit(Warrior& warrior);  // raises the fighter's level if there are enough points

// ---- results.cpp, honours.cpp
void FinishBattle(Scene& scene, int winner);
Amounts PrizesOfBattle(Scene& scene, Player& p, bool won);
void CountBattle(Scene& scene, Player& p, bool won);  // updates the player's rank, quests and achievements
void CountLeaving(Player& p);  // counts as a defeat, even if the side wins later
void CountHonours(Player& p, const Warrior& warrior, bool won);

}  // namespace sandbox
