#pragma once
#include <map>
#include <random>
#include <set>

#include "sandbox/answers/fight/cast.h"

namespace sandbox {

// Somebody who uses skills by himself.
struct Fighter {
  Ref<SceneObject> who;
  std::map<int, int64_t> readyAt;  // his skills; 0: any
  // Goes up to him, and uses the first of the others that is ready, a row of "combo_skill_rec", or the skill of every
  // day.
  void Fight(SceneObject& target, int everyDay, int others);
};

// Who lives in the wild, and whom it is angry with.
struct Monster : Fighter {
  Vec3 home{0};
  float orient = 0;
  double walkSpeed = 0;
  int level = 0;  // its own: while the road is watched it rises to whoever it fights
  bool goesHome = false;
  std::map<int64_t, int64_t> anger;  // by whom it was hurt, and how much
  bool IsFighting() const { return !anger.empty(); }
};

// All that fights in a scene.
struct Fights {
  using EndsWithServer = void;
  std::map<int64_t, Monster> monsters;
  std::map<int64_t, Ref<Cast>> casts;  // by who casts
  std::map<int64_t, Vec3> newcomers;  // who look around first, and where they came: no beast begins with them
  bool isOn = true, isRunning = false;
  int beats = 0;  // so far
  bool isTruce = false;  // a contest hasn't begun, or has ended: nobody hurts a player, and nothing moves
  bool comeBack = true;  // those who have fallen, after a while
  bool mends = true;  // players stand up by themselves, and get better while no beast hunts them
  std::vector<int> powers;  // of common and of great beasts there, in "npc_powertype_cfg"; none: as on the road
  double blows = 1;  // what is left of them where players strike each other: skills are made for beasts
  // how much harder one strikes the other here; 1 as ever
  double (*edge)(SceneObject& from, SceneObject& to) = nullptr;
  double Share() { return std::uniform_real_distribution<>()(dice_); }

 private:
  std::minstd_rand dice_{7};  // the same luck each time
};
Fights& FightsIn(Scene& scene);

Ref<Cast> CastOf(SceneObject& who);  // none when nothing runs
void Anger(SceneObject& monster, SceneObject& by, int64_t damage);
double AbsenceOf(const SceneObject& monster);  // seconds from its fall until it is back
void AwaitBeasts(Scene& scene, int config);  // those of a kind that have fallen come back at once
bool HasGoneHome(Player& player, int foe);  // for him: he has seen to it
bool HasGoneHome(const SceneObject& foe, const Scene& scene);  // all who are there have seen to it
bool IsCalledBack(const SceneObject& foe, const Scene& scene);  // somebody there has to hunt it again
void RiseTo(SceneObject& foe, SceneObject& by);  // a foe of the story, as a fight with him begins
void TakeLevel(Monster& monster, int level);  // with the strength of its kind there
void LetGoOf(const SceneObject& who);  // nobody there follows him any more
void LetBeWhoRests(Scene& scene);  // and may still read what he has won: no beast begins with him until he goes on
bool IsAngryWith(SceneObject& who, const SceneObject& with);
void StandUp(Player& fallen, double share);  // with so much of his health
bool LetsStandUp(const Scene& scene);  // not where duels are fought: who falls there lies until it goes on
void StandUpSafe(Player& fallen, double share);  // and nobody hurts him for a moment: who felled him may wait there
bool MayGoOn(Player& fallen);  // he lies there, or has just stood up: whom he fought stays as it was
void Step(SceneObject& who, Vec3 to, float until);  // as far as he gets between two thoughts, but no nearer than that
constexpr double Beat = 0.25;  // seconds between them

}  // namespace sandbox
