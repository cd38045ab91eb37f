#pragma once
#include <map>
#include <random>
#include <set>

#include "sandbox/answers/fight/cast.h"

namespace sandbox {

// A monster or ally that uses skills by itself.
struct Fighter {
  Ref<SceneObject> who;
  std::map<int, int64_t> readyAt;  // when each skill can be used again; 0: any skill
  // Walks up to `target` and uses the first skill of `others` that is ready, a row of "combo_skill_rec", or else the
  // skill `everyDay`.
  void Fight(SceneObject& target, int everyDay, int others);
};

// A monster, and its enemies.
struct Monster : Fighter {
  Vec3 home{0};
  float orient = 0;
  double walkSpeed = 0;
  int level = 0;  // its own level; during the event on the guarded road it rises to that of its enemies
  bool goesHome = false;
  std::map<int64_t, int64_t> anger;  // damage by each attacker's ID
  bool IsFighting() const { return !anger.empty(); }
};

// The state of all fights in a scene.
struct Fights {
  using EndsWithServer = void;
  std::map<int64_t, Monster> monsters;
  std::map<int64_t, Ref<Cast>> casts;  // by the host's ID
  // Players who have just arrived, and where: no monster attacks them before they move on.
  std::map<int64_t, Vec3> newcomers;
  bool isOn = true, isRunning = false;
  int beats = 0;  // number of decisions so far
  bool isTruce = false;  // before and after a contest: nobody can hurt players, and no monster moves
  bool comeBack = true;  // defeated monsters return after a while
  bool mends = true;  // players can revive themselves, and recover while no monster hunts them
  // Rows of "npc_powertype_cfg" for normal monsters and bosses in this scene; empty: as in the open world.
  std::vector<int> powers;
  // Share of the damage that is left when players attack each other, because skills are made for monsters.
  double blows = 1;
  // Returns a factor for the damage between two fighters here; none: always 1.
  double (*edge)(SceneObject& from, SceneObject& to) = nullptr;
  double Share() { return std::uniform_real_distribution<>()(dice_); }

 private:
  std::minstd_rand dice_{7};  // a fixed seed: the same luck after each start
};
Fights& FightsIn(Scene& scene);

Ref<Cast> CastOf(SceneObject& who);  // none if no skill is running
void Anger(SceneObject& monster, SceneObject& by, int64_t damage);
bool IsBoss(const SceneObject& who);  // bosses stand their ground: nobody pushes them, or makes them give way
double AbsenceOf(const SceneObject& monster);  // seconds from its death until it returns
void AwaitBeasts(Scene& scene, int config);  // revives all dead monsters of this kind at once
// True if this enemy of the story has moved away, because the player has defeated it.
bool HasGoneHome(Player& player, int foe);
bool HasGoneHome(const SceneObject& foe, const Scene& scene);  // the same for all players in the scene
bool IsCalledBack(const SceneObject& foe, const Scene& scene);  // true if a player there must defeat it once more
void RiseTo(SceneObject& foe, SceneObject& by);  // raises the strength of a story enemy at the beginning of a fight
void TakeLevel(Monster& monster, int level);  // with the strength of its kind at that level
void LetGoOf(const SceneObject& who);  // no monster there follows `who` any more
// No monster attacks players who have just arrived before they move, because they may still read their result.
void LetBeWhoRests(Scene& scene);
bool IsAngryWith(SceneObject& who, const SceneObject& with);
void StandUp(Player& fallen, double share);  // `share` of the health is restored
bool LetsStandUp(const Scene& scene);  // false in duels, where defeated players lie until the next round
// Like StandUp, and protects the player for a moment, because the attacker may wait there.
void StandUpSafe(Player& fallen, double share);
// True if the player is dead or has just revived, so that monsters of the fight stay as they are.
bool MayGoOn(Player& fallen);
void Step(SceneObject& who, Vec3 to, float until);  // walks for one beat, but no nearer than `until`
constexpr double Beat = 0.25;  // seconds between two decisions of a fighter

}  // namespace sandbox
