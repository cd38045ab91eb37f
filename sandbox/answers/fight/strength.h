#pragma once  // To hurt or heal a player or monster: Lose, Gain
// To give experience: GainExperience
#include <cstdint>
#include <optional>
#include <string>

namespace sandbox {
class Player;
class Scene;
class SceneObject;

// The strength of players and monsters by their properties, and how damage and healing change their health.

// Returns "Atk", "Def", "MaxHP" or "MaxMP" with everything that adds to it.
double Total(const SceneObject& who, const std::string& property);
bool IsToBegin(const Scene& here);  // true before an event has begun, when nobody can be hurt
bool CanBeHurt(const SceneObject& who);
float RadiusOf(const SceneObject& who);  // of the body, in metres
double SpeedOf(const SceneObject& who);  // in metres a second, walking or riding
// Returns the factor for the length of skills: 1 as in their rules, less with more attack speed. Clients play them at
// the same speed.
double PaceOf(const SceneObject& who);

struct Blow {
  int64_t damage = 0;
  bool isCritical = false, isParried = false, isMissed = false;
};
// Rolls a hit with `share` of the attack, and `more` damage on top. An ordinary hit does at least `least`.
Blow Measure(SceneObject& from, SceneObject& to, double share, double more = 0, double least = 0);
double MeanBlow(const SceneObject& from, const SceneObject& to, double share = 1, double more = 0);  // without chance

void Lose(SceneObject& who, int64_t health, SceneObject* by);  // at 0 health `who` dies
void Gain(SceneObject& who, int64_t health);
Player* WhoseBlow(SceneObject& fallen, SceneObject* by);  // the player whose hit or ally's hit it was, or none

// Sets the strength of a monster by its level and kind, from the tables npc_attack_cfg and npc_powertype_cfg.
void Strengthen(SceneObject& monster);
void StrengthenPlayer(Player& player);  // the same by profession
bool HasLearnedAll(const Player& player);  // true at the highest level, where experience is of no use
// Gives experience, and levels for it. `ofBeasts` is set for experience from monsters: the bonus for it, such as 0.5
// for 50%.
void GainExperience(Player& player, int64_t amount, std::optional<double> ofBeasts = {});

}  // namespace sandbox
