#pragma once  // What matching, units, fighters and results of the battle of the three fords know of each other
#include "records/team_battle.h"
#include "sandbox/answers/events/events.h"
#include "sandbox/answers/fight/fights.h"
#include "tables/named.h"

namespace sandbox {

constexpr int SideSize = 4;
constexpr int Ways = 3;              // in the west, in the middle, in the east
constexpr float TowerLight = 11;     // so far a tower strikes

struct Entrant {  // who has been matched
  int64_t guid = 0;  // 0: somebody whom the server leads
  std::string name;
  int roleKey = 0, level = 0, camp = 0;
  int64_t calledBy = 0;  // who has brought his team, and may take all of it back; 0: he has come by himself
};

// One of all, in the order of "moba_rank".
struct Warrior : Entrant {
  Ref<Player> who;
  Ref<Player> standsInFor;  // a player whose connection is lost: what is earned is his
  Ref<Player> Earner() const { return guid ? who : standsInFor; }  // none: nobody plays him
  int kills = 0, deaths = 0, towers = 0, helps = 0;
  int streak = 0, quick = 0;  // since he has fallen; within a few seconds
  int64_t lastKill = 0, lastSignal = 0;
  int64_t lastHurtBy = 0, lastHurtAt = 0;  // somebody's id: it is his, even when a marcher ends it
  // Whom the server leads:
  int way = 1;
  bool rests = false;                      // until he is well again
  int64_t calledUntil = 0;
  Vec3 calledTo{0};                        // by a signal of his side
};

// A tower, a heart, or a marcher on his way to the other side.
struct Unit {
  enum Kind { Marcher, Tower, Heart };
  Fighter fighter;
  Kind kind = Marcher;
  int camp = 0, way = 1;
  int place = 0;                // a tower: 1 the outer one, 2 the inner one
  std::vector<Vec3> turns;      // before him
  int64_t avenges = 0, until = 0;  // a tower: who has struck a friend in its light
  SceneObject& Who() const { return *fighter.who; }
};

struct Battle {
  using EndsWithServer = void;
  std::vector<Warrior> warriors;
  std::map<int64_t, Unit> units;  // by their ids
  std::map<int64_t, int64_t> warned;  // players, and when they last saw how far a tower reaches
  int level = 1;                  // of those who have come
  bool hasBlood = false;
  Warrior* Of(const SceneObject& who);
};
bool IsBattle(Scene& scene);
Battle& BattleOf(Scene& scene);
const Place::Spot& SeatOf(const Scene& scene, int camp);  // where a side comes in, and is mended

// Matching gives them to the battle that begins now.
std::vector<Entrant> TakeEntrants(World& world);
bool IsMatched(Player& p);

// Units.
void PlaceUnits(Scene& scene);
bool MoveUnits(Scene& scene);  // each beat; false: the battle is over
bool UnitFalls(Scene& scene, SceneObject& who, Warrior* by);  // whether it was one; the end of a heart ends the battle
Unit* FrontOf(Battle& battle, int camp, int way);  // the foremost marcher; none
Unit* OutmostTower(Battle& battle, int camp, int way);  // still standing; none
Unit* HeartOf(Battle& battle, int camp);

// Fighters.
Aim AimOf(Player& self);  // whom the server leads
void Call(Scene& scene, const Warrior& by, int signal);  // 1 attack, 2 defend, 3 come here
void GainMerit(Scene& scene, Warrior& warrior, int merit);
void RaiseMerit(Warrior& warrior);  // when he has enough

// Results.
void FinishBattle(Scene& scene, int winner);
Amounts PrizesOfBattle(Scene& scene, Player& p, bool won);
void CountBattle(Scene& scene, Player& p, bool won);  // his rank, his tasks and his honours
void CountLeaving(Player& p);  // a defeat, whatever becomes of his side
void CountHonours(Player& p, const Warrior& warrior, bool won);

}  // namespace sandbox
